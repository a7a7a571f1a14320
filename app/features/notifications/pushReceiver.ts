import {busEventChannels} from '#/features/notifications/busEventChannels'
import {
  markNotificationSeenInBackground,
  markSeenAction,
} from '#/features/notifications/markNotificationSeenInBackground'
import {pushNotificationId} from '#/features/notifications/pushNotificationId'
import {lifecycle} from '#/platform/lifecycle'
import {notifications} from '#/platform/notifications'
import type {PushMessage, PushReceiver} from '#/platform/push/PushService'
import {SecureTokenStore} from '#/session/SecureTokenStore'
import {service} from '#/shell/service'

/**
 * Receives the school's push messages. The phone may have loaded the program for that alone: the code for an open
 * program is loaded only there.
 */
export const pushReceiver: PushReceiver = {
  async onMessage(message) {
    // A phone without a signed-in user must show nothing about a school's children.
    if (await service(SecureTokenStore).isMissing()) return
    if (!lifecycle.isInForeground) return draw(message)
    const {receivePush} = await import('#/features/notifications/receivePush')
    await receivePush(message)
  },

  async onAction(action, {notification_id}) {
    if (action === markSeenAction) await markNotificationSeenInBackground(notification_id)
  },
}

async function draw(message: PushMessage): Promise<void> {
  const {notification, data} = message
  // The system has shown the message already.
  if (notification || !data.title) return
  const {richMarkupToPlainText} = await import('#/components/rich-text/decodeRichMarkup')
  await notifications.show({
    id: pushNotificationId(message),
    title: data.title,
    text: richMarkupToPlainText(data.body),
    channel: busEventChannels[data.event_key ?? ''] ?? 'general',
    content: data,
  })
}
