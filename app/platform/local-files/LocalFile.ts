/** A file of this device: one that the user has picked, or that the program has made. */
export interface LocalFile {
  /** The address by which pictures and players find it. */
  readonly uri: string
  /** As the user knows it. */
  readonly name: string
  readonly size: number
  bytes(): Promise<Uint8Array<ArrayBuffer>>
}

/** Bytes that replace those of a file from `start` on. */
export interface FilePart {
  readonly start: number
  readonly bytes: Uint8Array<ArrayBuffer>
}

/** Files of the program's own, which are only needed until they have been sent. */
export interface TemporaryFiles {
  create(name: string, bytes: Uint8Array<ArrayBuffer>): LocalFile
  /** Deletes the file. Never fails. */
  remove(file: LocalFile): void
  /** At start: deletes the files of an earlier run. Never fails. */
  purge(): void
}
