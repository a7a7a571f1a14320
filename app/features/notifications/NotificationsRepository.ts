import type {NotificationRecipientFields} from '#/features/notifications/fragments.generated'
import * as operations from '#/features/notifications/operations.generated'
import {SchoolApi} from '#/session/SchoolApi'
import {service} from '#/shell/service'
import type {ListPage} from '#/state/ListPage'

/** One notification as its reader has it: what it says, and whether they have read it. */
export type SchoolNotificationItem = NotificationRecipientFields

export type NotificationCategory = operations.NotificationPreferenceUpdateInput['category']

const pageSize = 20

/** What the server keeps of the signed-in person's notifications. */
export class NotificationsRepository {
  constructor(private readonly api = service(SchoolApi)) {}

  loadBadgeCounts() {
    return this.api.runGraphQLQuery(operations.notificationBadgeCounts)
  }

  /** The newest first. */
  loadSchoolNotifications(
    offset = 0,
    category?: NotificationCategory,
    limit = pageSize,
  ): Promise<ListPage<SchoolNotificationItem>> {
    const order = {field: 'created_at', direction: 'DESC'} as const
    const filter = category ? {category} : {}
    return this.api.runGraphQLQuery(operations.schoolNotificationList, {
      input: {filter, limit, offset, order},
    })
  }

  markSchoolNotificationRead(notificationId: string) {
    return this.api.runGraphQLMutation(operations.schoolNotificationMarkRead, {notificationId})
  }

  markAllSchoolNotificationsRead() {
    return this.api.runGraphQLMutation(operations.schoolNotificationMarkAllRead)
  }

  async listNotificationPreferences() {
    return (await this.api.runGraphQLQuery(operations.notificationPreferenceList)).items
  }
}
