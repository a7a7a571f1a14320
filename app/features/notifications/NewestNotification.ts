import {NotificationsRepository} from '#/features/notifications/NotificationsRepository'
import {RealtimeService} from '#/session/RealtimeService'
import {service} from '#/shell/service'

/** Tells open pages what the latest news is about, while there are any that want to know. */
export class NewestNotification {
  #listeners = 0
  #stop = () => {}

  constructor(
    private readonly repository = service(NotificationsRepository),
    private readonly realtime = service(RealtimeService),
  ) {}

  /** Returns how to stop. */
  listen(listener: (category: string) => void): () => void {
    if (this.#listeners++ === 0) this.#stop = this.realtime.notifications.listen(() => void this.#ask())
    const forget = this.realtime.categories.listen(category => category && listener(category))
    return () => {
      forget()
      if (--this.#listeners === 0) this.#stop()
    }
  }

  /** The event itself says only that there is something. */
  async #ask() {
    // Without an answer the page stays as it is, and the next news asks again.
    const categories = await this.repository.loadNewestCategories().catch(() => [])
    for (const category of categories) this.realtime.categories.emit(category)
  }
}
