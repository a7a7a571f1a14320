import type {PushMessage} from '#/platform/push/PushService'
import {
  NotificationsRepository,
  type SchoolNotificationItem,
} from '#/school/notifications/NotificationsRepository'
import {LogoutHooks} from '#/session/LogoutHooks'
import {RealtimeService} from '#/session/RealtimeService'
import {schoolNow} from '#/session/schoolNow'
import {reportError} from '#/shell/crashReporting'
import {service} from '#/shell/service'

const minute = 60_000

/** In milliseconds: an older notification is no news. */
const newsLasts = 120 * minute

/** In milliseconds: longer than from one request to the next. */
const burstLength = 5000

const mostInBurst = 200

const askAgainAfter = 5000

/** In milliseconds: an event so soon after the stream was opened may only say that it is open. */
const justOpened = 3000

/** Some notifications are renewed all day. */
const isSame = (one: SchoolNotificationItem, other: SchoolNotificationItem) =>
  one.notification_id === other.notification_id && one.created_at === other.created_at

/** Loaded only when there is a notification to show. */
const banner = () => import('#/features/notifications/notificationBanner')

/** While the program is open: shows a banner for new notifications, and has pages with their subject load again. */
export class InAppNotificationPresenter {
  #isStarted = false
  /** Shown before: the stream and a push message tell of the same notification, and some are renewed all day. */
  readonly #shown = new Set<string>()
  #questions = 0
  /** The notifications that were loaded for the present user: the newest one's time, and those of that time. */
  #looked: {latest?: number; news?: readonly SchoolNotificationItem[]} = {}

  constructor(
    private readonly repository = service(NotificationsRepository),
    private readonly realtime = service(RealtimeService),
    private readonly hooks = service(LogoutHooks),
  ) {}

  /** Call it once for the life of the program. */
  start(): void {
    if (this.#isStarted) return
    this.#isStarted = true
    this.realtime.notifications.listen(() => void this.#learnNews())
    this.hooks.add(() => {
      this.#shown.clear()
      this.#questions++
      this.#looked = {}
    })
    // The stream may have been opened before this listened.
    const {startedAt, openedAt} = this.realtime
    if (openedAt >= startedAt) void this.#learnNews(undefined, Date.now() - startedAt)
  }

  /** On a bad line the event may arrive and the request fail: it is sent again, unless other news does so. */
  async #learnNews(attempts = 4, unwatched = this.#unwatched()): Promise<void> {
    const question = ++this.#questions
    try {
      await this.#showNewest(unwatched)
    } catch (error) {
      if (attempts === 1) return reportError(error, 'InAppNotificationPresenter')
      await new Promise(resolve => setTimeout(resolve, askAgainAfter))
      if (question === this.#questions) await this.#learnNews(attempts - 1, unwatched)
    }
  }

  /** For how many milliseconds no news could arrive, when that has just ended and none has been loaded yet. */
  #unwatched(): number {
    const {startedAt, openedAt} = this.realtime
    return this.#looked.latest === undefined && Date.now() - openedAt < justOpened
      ? Date.now() - startedAt
      : 0
  }

  /** The server's event does not say which notification is new. */
  async #showNewest(unwatched: number): Promise<void> {
    const looked = this.#looked
    const news = await this.#loadNews(unwatched)
    const [newest] = news
    if (!newest || looked !== this.#looked) return
    const madeAt = Date.parse(newest.created_at)
    const isKnown = looked.latest !== undefined && madeAt <= looked.latest
    // The server also sends this event for votes and readers, without a new notification.
    const untold = news.filter(item => !looked.news?.some(other => isSame(item, other)))
    Object.assign(looked, {latest: madeAt, news})
    const age = schoolNow() - madeAt
    // Somebody who has just opened the program sees the older notifications in the list.
    const hasJustBegun = unwatched > 0 && unwatched < minute
    const isOlder = hasJustBegun && (age > Date.now() - this.realtime.startedAt || age < -minute)
    if (isOlder) return
    for (const category of new Set(untold.map(({notification}) => notification.category))) {
      if (category) this.realtime.categories.emit(category)
    }
    const isNews = !newest.is_read && !isKnown && age < newsLasts
    if (!isNews || !this.#isNew(newest.notification_id)) return
    const {showNotificationBanner} = await banner()
    showNotificationBanner(newest)
  }

  /** The newest, with all of the same time and those not shown yet: that may be one, or a hundred. */
  async #loadNews(unwatched: number): Promise<readonly SchoolNotificationItem[]> {
    const loaded: SchoolNotificationItem[] = []
    // Page by page: a dozen should not bring the whole list over a slow line.
    for (let limit = 10; ; limit *= 2) {
      const {items} = await this.repository.loadSchoolNotifications(loaded.length, undefined, limit)
      loaded.push(...items)
      const newest = Date.parse(loaded[0]?.created_at ?? '')
      const since = Math.min(newest - burstLength, this.#looked.latest ?? newest - unwatched)
      const news = loaded.filter(({created_at}) => Date.parse(created_at) > since)
      const isWhole = news.length < loaded.length || items.length < limit
      if (isWhole || loaded.length >= mostInBurst) return news
    }
  }

  async showForPush(message: PushMessage): Promise<void> {
    const {notification_id, category} = message.data
    if (notification_id && !this.#isNew(notification_id)) return
    this.realtime.categories.emit(category)
    const {showPushBanner} = await banner()
    showPushBanner(message)
  }

  #isNew(id: string): boolean {
    if (this.#shown.has(id)) return false
    this.#shown.add(id)
    return true
  }
}
