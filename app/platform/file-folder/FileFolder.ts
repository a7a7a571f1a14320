import type {LocalFile} from '#/platform/local-files/LocalFile'

export interface KeptFile extends LocalFile {
  /** When its last bytes came, in milliseconds. */
  readonly changedAt: number
}

export interface FileWriter {
  write(bytes: Uint8Array<ArrayBuffer>): Promise<void>
  /** Resolves when everything is stored. */
  close(): Promise<void>
}

/** A folder of the program's own. Its files outlive the program, and no other program sees them. */
export interface FileFolder {
  list(): Promise<readonly KeptFile[]>
  find(name: string): Promise<KeptFile | undefined>
  /** Adds to the end of a file, which is made when there is none. */
  append(name: string): Promise<FileWriter>
  /** Takes the place of a file that has the new name already. */
  rename(name: string, newName: string): Promise<KeptFile>
  /** Does nothing when there is no such file. */
  remove(name: string): Promise<void>
}

/** The device failed to store or to read a file. */
export class StorageException extends Error {
  constructor(
    readonly reason: unknown,
    readonly isDeviceFull: boolean,
  ) {
    super(`Storage failed: ${reason}`)
  }
}
