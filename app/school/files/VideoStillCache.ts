import {openFolder} from '#/platform/file-folder'
import type {KeptFile} from '#/platform/file-folder/FileFolder'
import type {LocalFile} from '#/platform/local-files/LocalFile'
import {makeVideoStill as makeOnDevice} from '#/platform/video-still'
import {StateHolder} from '#/state/StateHolder'

const mostAtOnce = 2

/** A picture for each video on this device, made when it is first shown. `LocalFileStore` deletes it with its video. */
export class VideoStillCache extends StateHolder<{readonly stills: ReadonlyMap<string, KeptFile>}> {
  readonly #wanted = new Set<string>()
  readonly #waiters: (() => void)[] = []
  #running = 0

  constructor(
    private readonly makeVideoStill = makeOnDevice,
    private readonly folder = openFolder('video_stills', {isTemporary: true}),
  ) {
    super({stills: new Map()})
  }

  /** Adds the video's picture to the state. One that cannot be made is not tried again before the next start. */
  async want(fileId: string, video: LocalFile): Promise<void> {
    if (this.#wanted.has(fileId)) return
    this.#wanted.add(fileId)
    const name = nameOf(fileId)
    const still = await this.folder
      .find(name)
      .then(kept => (kept?.size ? kept : this.#make(name, video)))
      .catch(() => undefined)
    if (!this.#wanted.has(fileId)) await this.folder.remove(name)
    else if (still) this.emit({stills: new Map(this.state.stills).set(fileId, still)})
  }

  async forget(fileId: string): Promise<void> {
    this.#wanted.delete(fileId)
    const stills = new Map(this.state.stills)
    if (stills.delete(fileId)) this.emit({stills})
    await this.folder.remove(nameOf(fileId))
  }

  async forgetAll(): Promise<void> {
    this.#wanted.clear()
    this.emit({stills: new Map()})
    for (const {name} of await this.folder.list()) await this.folder.remove(name)
  }

  async #make(name: string, video: LocalFile): Promise<KeptFile> {
    if (this.#running < mostAtOnce) this.#running++
    else await new Promise<void>(resolve => this.#waiters.push(resolve))
    try {
      const bytes = await this.makeVideoStill(video)
      // Half a picture must never bear the name of a whole one.
      const draft = `${name}.new`
      await this.folder.remove(draft)
      const writer = await this.folder.append(draft)
      await writer.write(bytes)
      await writer.close()
      return await this.folder.rename(draft, name)
    } finally {
      const next = this.#waiters.shift()
      if (next) next()
      else this.#running--
    }
  }
}

const nameOf = (fileId: string) => `${fileId}.jpg`
