import type {NotificationRequest} from 'expo-notifications'

/** What the program is to know of a notification. iPhones tell that of the school's own beside its content. */
export function contentSentWith({content, trigger}: NotificationRequest): {[key: string]: unknown} {
  const payload = trigger && 'payload' in trigger ? trigger.payload : undefined
  if (!payload) return content.data ?? {}
  const {aps, ...sent} = payload
  return sent
}
