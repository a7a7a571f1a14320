/*
 * Handles a push message while the program is open: it first tells the realtime listeners, then
 * shows the message. Events with a bus channel become a system notification, and the others go to
 * the in-app presenter.
 */
import {busEventChannels} from '#/features/notifications/busEventChannels'
import {InAppNotificationPresenter} from '#/features/notifications/InAppNotificationPresenter'
import {markSeenAction} from '#/features/notifications/markNotificationSeenInBackground'
import {pushNotificationId} from '#/features/notifications/pushNotificationId'
import {notifications} from '#/platform/notifications'
import type {PushMessage} from '#/platform/push/PushService'
import {RealtimeService} from '#/session/RealtimeService'
import {service} from '#/shell/service'
import {translate} from '#/shell/texts/translate'

/** Handles a push message in the open program. */
export async function receivePush(message: PushMessage): Promise<void> {
  const {notification, data} = message
  const realtime = service(RealtimeService)
  if (data.event === 'NOTIFICATION_NEW') realtime.notifications.emit()
  // A chat message ends here, whatever its event_key, whereas NOTIFICATION_NEW goes on to be
  // shown.
  if (data.event === 'MESSAGE_NEW') return realtime.messages.emit()
  const channel = busEventChannels[data.event_key ?? '']
  if (!channel) return service(InAppNotificationPresenter).showForPush(message)
  // Uses the same id as the background path, so a repeated message replaces the first.
  await notifications.show({
    id: pushNotificationId(message),
    title: notification?.title || data.title || '',
    text: notification?.body || data.body || '',
    channel,
    content: data,
    action: channel === 'bus_near' ? {id: markSeenAction, label: translate('Seen')} : undefined,
  })
}
