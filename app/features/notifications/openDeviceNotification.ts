import {openDeepLink} from '#/features/notifications/openDeepLink'
import {pushReceiver} from '#/features/notifications/pushReceiver'
import type {DeviceNotification} from '#/platform/notifications/Notifications'
import {openDownloadOrigin} from '#/school/files/downloadOrigin'
import {RealtimeService} from '#/session/RealtimeService'
import {service} from '#/shell/service'

/** Handles a tap on one of the phone's notifications, or on its button. */
export async function openDeviceNotification(
  content: DeviceNotification['content'],
  action: string | undefined,
): Promise<void> {
  if (action) {
    await pushReceiver.onAction(action, content)
    // The open program loads its unread notifications again.
    service(RealtimeService).notifications.emit()
  } else if (content.download) openDownloadOrigin(content.download)
  else await openDeepLink(content)
}
