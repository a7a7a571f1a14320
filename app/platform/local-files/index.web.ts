import type {FilePart, LocalFile, TemporaryFiles} from '#/platform/local-files/LocalFile'

/** The browser keeps the bytes, mostly on disk; they are read only when asked for. */
export class BrowserFile implements LocalFile {
  #uri: string | undefined

  constructor(
    readonly blob: Blob,
    readonly name: string,
  ) {}

  get uri(): string {
    this.#uri ??= URL.createObjectURL(this.blob)
    return this.#uri
  }

  get size(): number {
    return this.blob.size
  }

  async bytes(): Promise<Uint8Array<ArrayBuffer>> {
    return new Uint8Array(await this.blob.arrayBuffer())
  }

  forget(): void {
    if (this.#uri) URL.revokeObjectURL(this.#uri)
    this.#uri = undefined
  }
}

export async function readPart(file: LocalFile, start: number, length: number): Promise<Uint8Array> {
  return new Uint8Array(
    await blobOf(file)
      .slice(start, start + length)
      .arrayBuffer(),
  )
}

/** The user's own file stays as it is: the new one takes most of its bytes from there. */
export async function overwrite(file: LocalFile, changes: readonly FilePart[]): Promise<LocalFile> {
  const blob = blobOf(file)
  const parts: BlobPart[] = []
  let end = 0
  for (const {start, bytes} of [...changes].sort((one, other) => one.start - other.start)) {
    parts.push(blob.slice(end, start), bytes)
    end = start + bytes.length
  }
  return new BrowserFile(new Blob([...parts, blob.slice(end)]), file.name)
}

const blobOf = (file: LocalFile) => (file as BrowserFile).blob

export const temporaryFiles: TemporaryFiles = {
  create: (name, bytes) => new BrowserFile(new Blob([bytes]), name),
  remove: file => (file as BrowserFile).forget(),
  purge() {},
}
