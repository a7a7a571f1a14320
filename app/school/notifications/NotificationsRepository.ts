import type {
  NotificationPreferenceStateFields,
  NotificationRecipientFields,
  NotificationSettingStateFields,
} from '#/school/notifications/fragments.generated'
import * as operations from '#/school/notifications/operations.generated'
import {GraphQLApiEndpoint} from '#/session/GraphQLApiEndpoint'
import {newestFirst} from '#/session/newestFirst'
import {service} from '#/shell/service'
import type {ListPage} from '#/state/ListPage'

/** A notification for one reader, and whether they have read it. */
export type SchoolNotificationItem = NotificationRecipientFields

/** Whether its kind of notifications reaches the signed-in person's phone. */
export type NotificationPreference = NotificationPreferenceStateFields

export type NotificationCategory = NotificationPreference['category']

/** Whether the school tells anybody of an event. */
export type SchoolNotificationSetting = NotificationSettingStateFields

/** Whole hours of the day in which the phone stays silent; none where there are no such hours. */
export type QuietHours = Pick<operations.NotificationQuietHours, 'start_hour' | 'end_hour'>

const pageSize = 20

/** The signed-in person's notifications and their settings, on the server. */
export class NotificationsRepository {
  constructor(private readonly api = service(GraphQLApiEndpoint)) {}

  loadBadgeCounts() {
    return this.api.runGraphQLQuery(operations.notificationBadgeCounts)
  }

  /** The newest first. */
  loadSchoolNotifications(
    offset = 0,
    category?: NotificationCategory,
    limit = pageSize,
  ): Promise<ListPage<SchoolNotificationItem>> {
    const filter = category ? {category} : {}
    return this.api.runGraphQLQuery(operations.schoolNotificationList, {
      input: {filter, limit, offset, order: newestFirst},
    })
  }

  markSchoolNotificationRead(notificationId: string) {
    return this.api.runGraphQLMutation(operations.schoolNotificationMarkRead, {notificationId})
  }

  markAllSchoolNotificationsRead() {
    return this.api.runGraphQLMutation(operations.schoolNotificationMarkAllRead)
  }

  async listNotificationPreferences(): Promise<readonly NotificationPreference[]> {
    return (await this.api.runGraphQLQuery(operations.notificationPreferenceList)).items
  }

  updateNotificationPreference(input: operations.NotificationPreferenceUpdateInput) {
    return this.api.runGraphQLMutation(operations.notificationPreferenceUpdate, {input})
  }

  getQuietHours(): Promise<QuietHours> {
    return this.api.runGraphQLQuery(operations.notificationQuietHours)
  }

  /** Without hours, the phone is never silent. */
  updateQuietHours(hours: operations.NotificationQuietHoursUpdateVariables) {
    return this.api.runGraphQLMutation(operations.notificationQuietHoursUpdate, hours)
  }

  async listSchoolNotificationSettings(): Promise<readonly SchoolNotificationSetting[]> {
    return (await this.api.runGraphQLQuery(operations.notificationSettingList)).items
  }

  updateSchoolNotificationSetting(event_key: string, enabled: boolean) {
    return this.api.runGraphQLMutation(operations.notificationSettingUpdate, {input: {event_key, enabled}})
  }
}
