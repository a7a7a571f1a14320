import {openFolder} from '#/platform/file-folder'
import type {KeptFile} from '#/platform/file-folder/FileFolder'
import type {LocalFile} from '#/platform/local-files/LocalFile'
import {makeVideoStill as makeOnDevice} from '#/platform/video-still'
import {StateHolder} from '#/state/StateHolder'

const mostAtOnce = 2

/** A picture for each video on this device, made when it is first wanted. */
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

  /** The picture comes into the state. One that cannot be made is not tried again before the next start. */
  async want(fileId: string, video: LocalFile): Promise<void> {
    if (this.#wanted.has(fileId)) return
    this.#wanted.add(fileId)
    const name = `${fileId}.jpg`
    const still = await this.folder
      .find(name)
      .then(kept => (kept?.size ? kept : this.#make(name, video)))
      .catch(() => undefined)
    if (still) this.emit({stills: new Map(this.state.stills).set(fileId, still)})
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
