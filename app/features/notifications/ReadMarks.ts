import {BadgeCountsCubit} from '#/school/notifications/BadgeCountsCubit'
import {NotificationsRepository} from '#/school/notifications/NotificationsRepository'
import {ApiException} from '#/session/AppException'
import {LogoutHooks} from '#/session/LogoutHooks'
import {service} from '#/shell/service'
import {Signal} from '#/state/Signal'

/** In milliseconds. */
const firstPause = 15_000
const longestPause = 300_000

/**
 * The notifications that the user has read. On a bad line the server may hear of it late, and failures are not told:
 * the user only wanted to read the notification.
 */
export class ReadMarks {
  readonly added = new Signal<string>()
  /** By notification: when the server learned that it has been read. */
  readonly #known = new Map<string, number>()

  constructor(
    private readonly repository = service(NotificationsRepository),
    private readonly badges = service(BadgeCountsCubit),
    hooks = service(LogoutHooks),
  ) {
    hooks.add(() => this.#known.clear())
  }

  add(id: string): void {
    if (this.#isWaiting(id)) return
    this.#known.set(id, Number.POSITIVE_INFINITY)
    this.added.emit(id)
    void this.#send(id)
  }

  /** Whether it has been read, though an answer that was requested at that time may not say so. */
  isReadSince(id: string, asked: number): boolean {
    return (this.#known.get(id) ?? 0) >= asked
  }

  #isWaiting = (id: string) => this.#known.get(id) === Number.POSITIVE_INFINITY

  async #send(id: string): Promise<void> {
    for (let pause = firstPause; this.#isWaiting(id); pause = Math.min(pause * 2, longestPause)) {
      if (await this.#isSettled(id)) {
        if (this.#isWaiting(id)) this.#known.set(id, Date.now())
        return this.badges.refresh()
      }
      await new Promise(resolve => setTimeout(resolve, pause))
    }
  }

  async #isSettled(id: string): Promise<boolean> {
    try {
      await this.repository.markSchoolNotificationRead(id)
      return true
    } catch (error) {
      // The server refuses it when a later notification has taken its place.
      return error instanceof ApiException && error.code !== undefined
    }
  }
}
