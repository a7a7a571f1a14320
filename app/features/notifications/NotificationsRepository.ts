import {notificationBadgeCounts, schoolNotificationList} from '#/features/notifications/operations.generated'
import {SchoolApi} from '#/session/SchoolApi'
import {service} from '#/shell/service'

/** What the server keeps of the signed-in person's notifications. */
export class NotificationsRepository {
  constructor(private readonly api = service(SchoolApi)) {}

  loadBadgeCounts() {
    return this.api.runGraphQLQuery(notificationBadgeCounts)
  }

  /** What the latest notification is about. */
  async loadNewestCategory(): Promise<string | undefined> {
    const order = {field: 'created_at', direction: 'DESC'} as const
    const {items} = await this.api.runGraphQLQuery(schoolNotificationList, {input: {limit: 1, order}})
    return items[0]?.notification.category ?? undefined
  }
}
