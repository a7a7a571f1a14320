/** A file that can be read here and now: what the user has picked, or what was made of it. */
export interface LocalFile {
  /** Where pictures and players find it. */
  readonly uri: string
  /** As the user knows it. */
  readonly name: string
  readonly size: number
  bytes(): Promise<Uint8Array<ArrayBuffer>>
}

/** Bytes that take the place of others. */
export interface FilePart {
  readonly start: number
  readonly bytes: Uint8Array<ArrayBuffer>
}

/** Files of the program's own, which are only needed until they have been sent. */
export interface TemporaryFiles {
  create(name: string, bytes: Uint8Array<ArrayBuffer>): LocalFile
  /** Frees what the file takes. Never fails. */
  remove(file: LocalFile): void
  /** At start: removes what an earlier run has left behind. Never fails. */
  purge(): void
}
