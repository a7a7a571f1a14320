import {type FileFolder, type KeptFile, StorageException} from '#/platform/file-folder/FileFolder'

/** For tests: a folder in memory, which may be full. */
export class MemoryFolder implements FileFolder {
  readonly #files = new Map<string, {bytes: Uint8Array<ArrayBuffer>; changedAt: number}>()
  isFull = false

  constructor(files: {readonly [name: string]: {text: string; changedAt?: number}} = {}) {
    for (const [name, {text, changedAt = Date.now()}] of Object.entries(files)) {
      this.#files.set(name, {bytes: new TextEncoder().encode(text), changedAt})
    }
  }

  get texts(): {readonly [name: string]: string} {
    const entries = [...this.#files].map(([name, {bytes}]) => [name, new TextDecoder().decode(bytes)])
    return Object.fromEntries(entries)
  }

  async list() {
    return [...this.#files.keys()].map(name => this.#describe(name)!)
  }

  async find(name: string) {
    return this.#describe(name)
  }

  async append(name: string) {
    return {
      write: async (bytes: Uint8Array<ArrayBuffer>) => {
        if (this.isFull) throw new StorageException('the disk', true)
        const before = this.#files.get(name)?.bytes ?? new Uint8Array()
        const joined = new Uint8Array(before.length + bytes.length)
        joined.set(before)
        joined.set(bytes, before.length)
        this.#files.set(name, {bytes: joined, changedAt: Date.now()})
      },
      close: async () => {
        if (!this.#files.has(name)) this.#files.set(name, {bytes: new Uint8Array(), changedAt: Date.now()})
      },
    }
  }

  async rename(name: string, newName: string) {
    this.#files.set(newName, this.#files.get(name)!)
    this.#files.delete(name)
    return this.#describe(newName)!
  }

  async remove(name: string) {
    this.#files.delete(name)
  }

  #describe(name: string): KeptFile | undefined {
    const file = this.#files.get(name)
    if (!file) return undefined
    const {bytes, changedAt} = file
    return {uri: `memory:${name}`, name, size: bytes.length, changedAt, bytes: async () => bytes}
  }
}
