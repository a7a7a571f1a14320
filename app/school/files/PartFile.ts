import type {FileFolder, FileWriter, KeptFile} from '#/platform/file-folder/FileFolder'
import {preferences} from '#/platform/preferences'

const key = 'attachment_part_tags'

/** The bytes of a file that have come so far, and the mark of its version. */
export class PartFile {
  readonly #name: string

  constructor(
    private readonly folder: FileFolder,
    private readonly fileId: string,
    private readonly store = preferences,
  ) {
    this.#name = `${fileId}.part`
  }

  async size(): Promise<number> {
    return (await this.folder.find(this.#name))?.size ?? 0
  }

  append(): Promise<FileWriter> {
    return this.folder.append(this.#name)
  }

  /** The address at which the system may put the bytes. */
  async address(): Promise<string> {
    await (await this.append()).close()
    return (await this.folder.find(this.#name))!.uri
  }

  /** The file is complete: from now on it bears this name. */
  async complete(name: string): Promise<KeptFile> {
    const file = await this.folder.rename(this.#name, name)
    this.tag = undefined
    return file
  }

  async remove(): Promise<void> {
    this.tag = undefined
    await this.folder.remove(this.#name)
  }

  /** The server's mark of the version that the bytes belong to. */
  get tag(): string | undefined {
    return readTags(this.store)[this.fileId]
  }

  set tag(tag: string | undefined) {
    const {[this.fileId]: known, ...others} = readTags(this.store)
    if (tag === known) return
    const tags = tag === undefined ? others : {...others, [this.fileId]: tag}
    this.store.set(key, JSON.stringify(tags)).catch(() => {})
  }
}

function readTags(store: typeof preferences): {readonly [fileId: string]: string} {
  try {
    return JSON.parse(store.get(key) || '{}')
  } catch {
    return {}
  }
}
