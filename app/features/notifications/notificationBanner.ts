import {showInAppBanner} from '#/components/floating/showInAppBanner'
import {richMarkupToPlainText} from '#/components/rich-text/decodeRichMarkup'
import type {DeepLinkPayload} from '#/features/notifications/DeepLinkService'
import {type NotificationSubject, notificationTargetFor} from '#/features/notifications/notificationTarget'
import {notificationBody, notificationTitle} from '#/features/notifications/notificationText'
import {openDeepLink} from '#/features/notifications/openDeepLink'
import type {PushMessage} from '#/platform/push/PushService'
import type {SchoolNotificationItem} from '#/school/notifications/NotificationsRepository'
import {SessionCubit} from '#/session/SessionCubit'
import {Router} from '#/shell/router/Router'
import {service} from '#/shell/service'
import {LanguageCubit} from '#/shell/texts/LanguageCubit'
import {equalValues} from '#/state/equalValues'

export function showNotificationBanner({notification, notification_id}: SchoolNotificationItem): void {
  const {language} = service(LanguageCubit).state
  const {category, target_student_user_id, entity_type, entity_id} = notification
  if (category === 'MESSAGE' && isOnScreen({category, entityType: entity_type, entityId: entity_id})) return
  const payload = {category, target_student_user_id, entity_type, entity_id, notification_id}
  show(notificationTitle(notification, language), notificationBody(notification, language), payload)
}

/** What is written in the ticket before one's eyes is seen there. */
function isOnScreen(subject: NotificationSubject): boolean {
  const target = notificationTargetFor(subject, service(SessionCubit).state)
  const page = service(Router).current
  return page?.path === target?.location && equalValues(page?.extra, target?.extra)
}

export const showPushBanner = ({notification, data}: PushMessage): void =>
  show(notification?.title || data.title || '', richMarkupToPlainText(notification?.body || data.body), data)

function show(title: string, body: string, payload: DeepLinkPayload): void {
  if (title || body) showInAppBanner({title, body, onPress: () => void openDeepLink(payload)})
}
