import type {LocalFile} from '#/platform/local-files/LocalFile'

/** Browsers go by the end of a name, phones by the type. */
interface DocumentKinds {
  /** With their dots. */
  readonly extensions: readonly string[]
  readonly mimeTypes: readonly string[]
}

/** The device's own ways to choose files. Each rejects when the user has refused the program the access. */
export interface FilePicker {
  /**
   * Photos, and videos where they are wanted, from the gallery; none when the user turns back. Browsers know no
   * limit: there may be more.
   */
  pickMedia(options: {limit: number; photosOnly?: boolean}): Promise<readonly LocalFile[]>
  takePhoto(): Promise<LocalFile | undefined>
  /** Files that were chosen or photographed after the phone had ended the program; they are handed over once. */
  takeLost(): Promise<readonly LocalFile[]>
  pickDocuments(): Promise<readonly LocalFile[]>
  /** One file of these kinds. Some systems also offer files of others. */
  pickDocument(kinds: DocumentKinds): Promise<LocalFile | undefined>
}
