import {ReadMarks} from '#/features/notifications/ReadMarks'
import {BadgeCountsCubit} from '#/school/notifications/BadgeCountsCubit'
import {
  type NotificationCategory,
  NotificationsRepository,
  type SchoolNotificationItem,
} from '#/school/notifications/NotificationsRepository'
import {RealtimeService} from '#/session/RealtimeService'
import {service} from '#/shell/service'
import {type ListPage, noPages} from '#/state/ListPage'
import {LoadingHolder} from '#/state/LoadingHolder'

interface NotificationsState {
  readonly alerts: ListPage<SchoolNotificationItem>
  /** The categories by which the list can be filtered. */
  readonly categories: readonly NotificationCategory[]
}

/** The signed-in person's notifications. */
export class NotificationsBloc extends LoadingHolder<NotificationsState> {
  constructor(
    private readonly repository = service(NotificationsRepository),
    private readonly badges = service(BadgeCountsCubit),
    private readonly marks = service(ReadMarks),
    realtime = service(RealtimeService),
  ) {
    super({alerts: noPages, categories: []})
    this.own(realtime.notifications.listen(this.reloader('alerts')))
    // A notification may be read by its banner, with the list open behind it.
    this.own(
      marks.added.listen(id => this.emit({alerts: withRead(this.state.alerts, other => other === id)})),
    )
  }

  loadAlerts(category?: NotificationCategory) {
    return this.loadPages('alerts', (offset, limit) => this.#fetchAlerts(offset, category, limit), category)
  }

  async #fetchAlerts(offset: number, category?: NotificationCategory, limit?: number) {
    const asked = Date.now()
    const page = await this.repository.loadSchoolNotifications(offset, category, limit)
    return withRead(page, id => this.marks.isReadSince(id, asked))
  }

  /** Messages have a page of their own. */
  loadNotificationCategories() {
    return this.load('categories', async () => {
      const preferences = await this.repository.listNotificationPreferences()
      return preferences.map(({category}) => category).filter(category => category !== 'MESSAGE')
    })
  }

  markRead(notificationId: string) {
    this.marks.add(notificationId)
  }

  async markAllRead() {
    await this.showAndSave(
      'alerts',
      alerts => withRead(alerts, () => true),
      () => this.repository.markAllSchoolNotificationsRead(),
    )
    void this.badges.refresh()
  }
}

const withRead = ({items, total}: NotificationsState['alerts'], isRead: (id: string) => boolean) => ({
  items: items.map(alert => (isRead(alert.notification_id) ? {...alert, is_read: true} : alert)),
  total,
})
