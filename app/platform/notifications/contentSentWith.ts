import type {NotificationRequest} from 'expo-notifications'

/** The data that was sent with a notification. For the school's own, iPhones keep it beside the content. */
export function contentSentWith({content, trigger}: NotificationRequest): {[key: string]: unknown} {
  const payload = trigger && 'payload' in trigger ? trigger.payload : undefined
  if (!payload) return content.data ?? {}
  const {aps, ...sent} = payload
  return sent
}
