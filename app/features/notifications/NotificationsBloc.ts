import {BadgeCountsCubit} from '#/features/notifications/BadgeCountsCubit'
import {
  type NotificationCategory,
  NotificationsRepository,
  type SchoolNotificationItem,
} from '#/features/notifications/NotificationsRepository'
import {RealtimeService} from '#/session/RealtimeService'
import {service} from '#/shell/service'
import {type ListPage, noPages} from '#/state/ListPage'
import {LoadingHolder} from '#/state/LoadingHolder'

interface Notifications {
  readonly alerts: ListPage<SchoolNotificationItem>
  /** By which the alerts can be filtered. */
  readonly categories: readonly NotificationCategory[]
}

/** What has happened at the school and concerns the signed-in person. */
export class NotificationsBloc extends LoadingHolder<Notifications> {
  constructor(
    private readonly repository = service(NotificationsRepository),
    private readonly badges = service(BadgeCountsCubit),
    realtime = service(RealtimeService),
  ) {
    super({alerts: noPages, categories: []})
    this.own(realtime.notifications.listen(() => void this.reload('alerts')))
  }

  loadAlerts(category?: NotificationCategory) {
    return this.loadPages(
      'alerts',
      offset => this.repository.loadSchoolNotifications(offset, category),
      category,
    )
  }

  /** Messages have a place of their own. */
  loadCategories() {
    return this.load('categories', async () => {
      const preferences = await this.repository.listNotificationPreferences()
      return preferences.map(({category}) => category).filter(category => category !== 'MESSAGE')
    })
  }

  markRead(notificationId: string) {
    return this.#showRead(
      alert => alert.notification_id === notificationId,
      () => this.repository.markSchoolNotificationRead(notificationId),
      notificationId,
    )
  }

  markAllRead() {
    return this.#showRead(
      () => true,
      () => this.repository.markAllSchoolNotificationsRead(),
    )
  }

  async #showRead(
    isMeant: (alert: SchoolNotificationItem) => boolean,
    save: () => Promise<unknown>,
    lane?: string,
  ) {
    const read = (alert: SchoolNotificationItem) => (isMeant(alert) ? {...alert, is_read: true} : alert)
    await this.showAndSave('alerts', ({items, total}) => ({items: items.map(read), total}), save, lane)
    void this.badges.refresh()
  }
}
