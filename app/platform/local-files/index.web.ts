import type {LocalFile, TemporaryFiles} from '#/platform/local-files/LocalFile'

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

export const temporaryFiles: TemporaryFiles = {
  create: (name, bytes) => new BrowserFile(new Blob([bytes]), name),
  remove: file => (file as BrowserFile).forget(),
  purge() {},
}
