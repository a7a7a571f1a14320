import {showInAppBanner} from '#/components/floating/showInAppBanner'
import {richMarkupToPlainText} from '#/components/rich-text/decodeRichMarkup'
import {ReadMessages} from '#/features/messaging/ReadMessages'
import type {DeepLinkPayload} from '#/features/notifications/DeepLinkService'
import {notificationBody, notificationTitle} from '#/features/notifications/notificationText'
import {openDeepLink} from '#/features/notifications/openDeepLink'
import type {PushMessage} from '#/platform/push/PushService'
import type {SchoolNotificationItem} from '#/school/notifications/NotificationsRepository'
import {service} from '#/shell/service'
import {LanguageCubit} from '#/shell/texts/LanguageCubit'

export function showNotificationBanner({notification, notification_id}: SchoolNotificationItem): void {
  const {language} = service(LanguageCubit).state
  const {category, target_student_user_id, entity_type, entity_id} = notification
  const payload = {category, target_student_user_id, entity_type, entity_id, notification_id}
  show(notificationTitle(notification, language), notificationBody(notification, language), payload)
}

export const showPushBanner = ({notification, data}: PushMessage): void =>
  show(notification?.title || data.title || '', richMarkupToPlainText(notification?.body || data.body), data)

function show(title: string, body: string, payload: DeepLinkPayload): void {
  // The user already sees this message in the open ticket.
  if (service(ReadMessages).isWatched(payload.entity_id)) return
  if (title || body) showInAppBanner({title, body, onPress: () => void openDeepLink(payload)})
}
