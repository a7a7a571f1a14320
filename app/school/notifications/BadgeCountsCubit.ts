import {lifecycle} from '#/platform/lifecycle'
import {NotificationsRepository} from '#/school/notifications/NotificationsRepository'
import type {NotificationBadgeCounts} from '#/school/notifications/operations.generated'
import {RealtimeService} from '#/session/RealtimeService'
import {service} from '#/shell/service'
import {Signal} from '#/state/Signal'
import {StateHolder} from '#/state/StateHolder'

export type BadgeCounts = Omit<NotificationBadgeCounts, '__typename'>

const nothingUnread: BadgeCounts = {
  alerts_unread: 0,
  announcements_unread: 0,
  messages_unread: 0,
  messages_unread_tickets: 0,
  messages_unread_staff: 0,
}

const period = 60_000

/** The numbers of unread things. They are kept fresh while a view has claimed them. */
export class BadgeCountsCubit extends StateHolder<BadgeCounts> {
  protected override readonly comparesByValue = true
  /** Says that an alert has come since the counts were last looked at. */
  readonly alerted = new Signal()
  #claims = 0
  #isKnown = false
  #stop = () => {}
  /** Changes when an answer on its way is no longer wanted. */
  #turn = 0
  #isRefreshing = false
  #isStale = false

  constructor(
    private readonly repository = service(NotificationsRepository),
    private readonly realtime = service(RealtimeService),
  ) {
    super(nothingUnread)
  }

  /** Keeps the counts fresh until the returned function is called; with the last claim they go back to nothing. */
  claim = (): (() => void) => {
    if (this.#claims++ === 0) this.#start()
    return () => {
      if (--this.#claims > 0) return
      this.#stop()
      this.#turn++
      this.#isStale = false
      this.#isKnown = false
      this.emit(nothingUnread)
    }
  }

  #start(): void {
    const refresh = () => void this.refresh()
    let timer = setInterval(refresh, period)
    const releases = [
      this.realtime.notifications.listen(refresh),
      this.realtime.messages.listen(refresh),
      lifecycle.listen(isInForeground => {
        clearInterval(timer)
        if (!isInForeground) return
        timer = setInterval(refresh, period)
        refresh()
      }),
      () => clearInterval(timer),
    ]
    this.#stop = () => {
      for (const release of releases) release()
    }
    refresh()
  }

  /** Never rejects. However often it is called while a request runs, only one more follows. */
  async refresh(): Promise<void> {
    this.#isStale = true
    if (this.#isRefreshing) return
    this.#isRefreshing = true
    while (this.#isStale) {
      this.#isStale = false
      const turn = this.#turn
      // Without an answer the last counts stay.
      const counts = await this.repository.loadBadgeCounts().catch(() => undefined)
      if (!counts || turn !== this.#turn) continue
      const isAlerted = this.#isKnown && counts.alerts_unread > this.state.alerts_unread
      this.#isKnown = true
      this.emit(counts)
      if (isAlerted) this.alerted.emit()
    }
    this.#isRefreshing = false
  }
}
