import type {PushMessage} from '#/platform/push/PushService'

/** A message that is sent again replaces the first one. */
export const pushNotificationId = ({id, notification, data}: PushMessage): string =>
  data.notification_id || id || notification?.title || data.title || ''
