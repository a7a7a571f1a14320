import type {PushMessage} from '#/platform/push/PushService'

/** What is sent once more takes the place of the first. */
export const pushNotificationId = ({id, notification, data}: PushMessage): string =>
  data.notification_id || id || notification?.title || data.title || ''
