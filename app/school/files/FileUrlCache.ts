import {preferences} from '#/platform/preferences'
import {FileApiClient} from '#/school/files/FileApiClient'
import {schoolNow} from '#/session/schoolNow'
import {service} from '#/shell/service'

const prefix = 'file_url_cache.'
const mostKept = 300

/** The addresses of stored pictures, kept for as long as they are good, so that a picture is there at once. */
export class FileUrlCache {
  readonly #fetches = new Map<string, Promise<string>>()

  constructor(
    private readonly api = service(FileApiClient),
    private readonly store = preferences,
  ) {}

  cached(fileId: string): string | undefined {
    const address = this.store.get(prefix + fileId)
    return address === undefined || presignedUrlExpired(address) ? undefined : address
  }

  /** A second call while the address is on its way waits for the same answer. */
  inflight(fileId: string): Promise<string> {
    let fetch = this.#fetches.get(fileId)
    if (!fetch) {
      fetch = this.#fetch(fileId).finally(() => this.#fetches.delete(fileId))
      this.#fetches.set(fileId, fetch)
    }
    return fetch
  }

  /** The picture could not be loaded from there. Another address may have taken its place already. */
  invalidate(fileId: string, failed: string): void {
    if (this.store.get(prefix + fileId) === failed) this.#forget(prefix + fileId)
  }

  async #fetch(fileId: string): Promise<string> {
    const before = this.store.get(prefix + fileId)
    const address = await this.api.fetchDownloadUrl(fileId).catch(error => {
      // Without a network an old address still names the picture that the device may have kept.
      if (before !== undefined) return before
      throw error
    })
    const keys = this.#keys()
    if (keys.length >= mostKept) {
      const expired = keys.filter(key => presignedUrlExpired(this.store.get(key) ?? ''))
      for (const key of expired.length > 0 ? expired : keys.slice(0, mostKept / 2)) this.#forget(key)
    }
    this.store.set(prefix + fileId, address).catch(() => {})
    return address
  }

  #keys(): string[] {
    return this.store.keys().filter(key => key.startsWith(prefix))
  }

  #forget(key: string): void {
    this.store.remove(key).catch(() => {})
  }
}

const signingTime = /^(\d{4})(\d\d)(\d\d)T(\d\d)(\d\d)(\d\d)Z$/
const margin = 5 * 60_000

/** Whether the address ends within five minutes. An address without an end counts as good. */
export function presignedUrlExpired(address: string): boolean {
  const parameter = (name: string) => address.match(`[?&]${name}=([^&#]*)`)?.[1] ?? ''
  const signedAt = signingTime.exec(parameter('X-Amz-Date'))
  const seconds = parameter('X-Amz-Expires')
  if (!signedAt || !/^\d+$/.test(seconds)) return false
  const [year, month, day, hour, minute, second] = signedAt.slice(1).map(Number) as [number, ...number[]]
  const end = Date.UTC(year, month! - 1, day, hour, minute, second) + Number(seconds) * 1000
  return schoolNow() + margin >= end
}
