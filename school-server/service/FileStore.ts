import {randomUUID} from 'node:crypto'
import {
  createReadStream,
  createWriteStream,
  mkdtempSync,
  readFileSync,
  renameSync,
  rmSync,
  statSync,
  writeFileSync,
} from 'node:fs'
import {tmpdir} from 'node:os'
import {join} from 'node:path'
import type {Readable} from 'node:stream'
import {pipeline} from 'node:stream/promises'

interface StoredBytes {
  readonly mimeType: string
  readonly size: number
  /** New each time the bytes are written. */
  readonly etag: string
}

interface Drawing {
  readonly mimeType: string
  readonly draw: () => Buffer
}

/** Keeps files in a temporary folder, which goes with the service. Their names are ids, never a user's text. */
export class FileStore {
  private readonly folder = mkdtempSync(join(tmpdir(), 'school-files-'))
  private readonly stored = new Map<string, StoredBytes>()
  private readonly drawings = new Map<string, Drawing>()

  constructor() {
    process.once('exit', this.close)
  }

  /** Keeps the file only when all bytes have arrived: a cut transfer leaves nothing. */
  async write(name: string, mimeType: string, bytes: Readable) {
    const part = join(this.folder, randomUUID())
    try {
      await pipeline(bytes, createWriteStream(part))
    } catch (error) {
      rmSync(part, {force: true})
      throw error
    }
    this.keep(name, mimeType, part)
  }

  /** Adds a picture that is drawn only when somebody first asks for it, so that the service starts quickly. */
  writeLater(name: string, drawing: Drawing) {
    this.drawings.set(name, drawing)
  }

  find(name: string): StoredBytes | undefined {
    const drawing = this.drawings.get(name)
    if (drawing) {
      const part = join(this.folder, randomUUID())
      writeFileSync(part, drawing.draw())
      this.keep(name, drawing.mimeType, part)
      this.drawings.delete(name)
    }
    return this.stored.get(name)
  }

  read(name: string, range: {readonly start: number; readonly end: number}): Readable {
    return createReadStream(join(this.folder, name), {...range, highWaterMark: 256 * 1024})
  }

  /** For small files only. */
  readWhole(name: string): Buffer {
    this.find(name)
    return readFileSync(join(this.folder, name))
  }

  close = () => {
    process.off('exit', this.close)
    rmSync(this.folder, {recursive: true, force: true})
  }

  private keep(name: string, mimeType: string, part: string) {
    const {size} = statSync(part)
    renameSync(part, join(this.folder, name))
    this.stored.set(name, {mimeType, size, etag: `"${randomUUID()}"`})
  }
}
