import path from 'node:path/posix'
import type {Members} from './idle'
import {EventEmitter, SharedObject} from './SharedObject'
import type {System} from './systems'

interface Content {
  readonly bytes: Uint8Array
  readonly changedAt: number
}

interface Place {
  readonly uri: string
}

/** Java's addresses, by which Android finds its files, refuse these signs. */
const refused = /[\s"<>[\\\]^`{|}]/

/** The program's own files, in memory. As on a phone, a file needs its folder, and takes no other's place unasked. */
export class VirtualFiles {
  readonly #files = new Map<string, Content>()
  readonly #folders = new Set(['/cache', '/documents'])

  constructor(
    private readonly system: System,
    private readonly send: typeof fetch,
  ) {}

  read(uri: string): Uint8Array {
    const file = this.#files.get(this.#pathOf(uri))
    if (!file) throw new Error(`There is no file ${uri}`)
    return file.bytes
  }

  write(uri: string, bytes: Uint8Array): void {
    const place = this.#pathOf(uri)
    if (!this.#folders.has(path.dirname(place))) throw new Error(`There is no folder for ${uri}`)
    this.#files.set(place, {bytes: Uint8Array.from(bytes), changedAt: Date.now()})
  }

  /** Where the phone itself puts things. */
  makeFolder(uri: string): void {
    for (let folder = this.#pathOf(uri); folder !== '/'; folder = path.dirname(folder))
      this.#folders.add(folder)
  }

  /** What the program's file library finds on the phone. */
  get module(): Members {
    const phone = this
    const {send} = this
    class FileSystemFile extends SharedObject {
      constructor(public uri: string) {
        super()
      }
      validatePath() {}
      get #content() {
        return phone.#files.get(phone.#pathOf(this.uri))
      }
      get exists() {
        return this.#content !== undefined
      }
      get size() {
        return this.#content?.bytes.length ?? null
      }
      get lastModified() {
        return this.#content?.changedAt ?? null
      }
      get contentUri() {
        return `content://files${phone.#pathOf(this.uri)}`
      }
      create() {
        if (this.exists) throw new Error(`${this.uri} is there already`)
        phone.write(this.uri, new Uint8Array())
      }
      write(bytes: Uint8Array) {
        phone.write(this.uri, bytes)
      }
      bytes = async () => phone.read(this.uri)
      open(mode: string) {
        const {uri} = this
        return {
          offset: mode === 'wa' ? phone.read(uri).length : 0,
          readBytes(length: number) {
            const bytes = phone.read(uri).slice(this.offset, this.offset + length)
            this.offset += bytes.length
            return bytes
          },
          writeBytes(bytes: Uint8Array) {
            const present = phone.read(uri)
            const end = this.offset + bytes.length
            phone.write(uri, Buffer.concat([present.slice(0, this.offset), bytes, present.slice(end)]))
            this.offset = end
          },
          close() {},
        }
      }
      delete() {
        phone.read(this.uri)
        phone.#files.delete(phone.#pathOf(this.uri))
      }
      copySync({uri}: Place, {overwrite = false} = {}) {
        if (!overwrite && phone.#files.has(phone.#pathOf(uri))) throw new Error(`${uri} is there already`)
        phone.write(uri, phone.read(this.uri))
      }
      moveSync(target: Place, options?: {overwrite?: boolean}) {
        this.copySync(target, options)
        this.delete()
        this.uri = target.uri
      }
      copy = async (...given: Parameters<FileSystemFile['copySync']>) => this.copySync(...given)
      move = async (...given: Parameters<FileSystemFile['moveSync']>) => this.moveSync(...given)
    }
    class FileSystemDirectory extends SharedObject {
      readonly uri: string
      constructor(uri: string) {
        super()
        this.uri = uri.replace(/\/?$/, '/')
      }
      validatePath() {}
      get exists() {
        return phone.#folders.has(phone.#pathOf(this.uri))
      }
      create() {
        phone.makeFolder(this.uri)
      }
      listAsRecords() {
        if (!this.exists) throw new Error(`There is no folder ${this.uri}`)
        return [...phone.#files.keys()]
          .filter(file => path.dirname(file) === phone.#pathOf(this.uri))
          .map(file => ({
            isDirectory: false,
            uri: `file://${file.split('/').map(encodeURIComponent).join('/')}`,
          }))
      }
    }
    class FileSystemUploadTask extends EventEmitter {
      readonly #end = new AbortController()
      async start(address: string, {uri}: Place, {httpMethod, headers}: Members) {
        const {signal} = this.#end
        const body = Buffer.from(phone.read(uri))
        const answer = await send(address, {method: httpMethod, headers, body, signal})
        return {status: answer.status, body: await answer.text(), headers: {}}
      }
      cancel() {
        this.#end.abort()
      }
    }
    return {
      documentDirectory: 'file:///documents/',
      cacheDirectory: 'file:///cache/',
      FileSystemFile,
      FileSystemDirectory,
      FileSystemUploadTask,
    }
  }

  #pathOf(uri: string): string {
    if (!uri.startsWith('file:///')) throw new Error(`${uri} is no file's address`)
    if (this.system === 'android' && refused.test(uri)) throw new Error(`Illegal character in path: ${uri}`)
    return path.normalize(decodeURIComponent(uri.slice('file://'.length))).replace(/(.)\/$/, '$1')
  }
}
