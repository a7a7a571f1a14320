import type {NotificationResponse, NotificationTaskPayload} from 'expo-notifications'
import {defineTask} from 'expo-task-manager'
import {Platform} from 'react-native'
import {contentSentWith} from '#/platform/notifications/contentSentWith'
import type {PushMessage, PushReceiver, PushService} from '#/platform/push/PushService'

const library = () => import('expo-notifications')

const taskName = 'school-messages'

/** The address that the phone told last. */
let address: unknown

export const push: PushService = {
  define(fetchReceiver) {
    defineTask<NotificationTaskPayload>(taskName, async ({data}) => receive(data, await fetchReceiver()))
    // Without push messages the phone still hears of everything while the program is open.
    listenForMessages(fetchReceiver).catch(() => {})
  },

  async token() {
    const {getDevicePushTokenAsync} = await library()
    try {
      const {data} = await getDevicePushTokenAsync()
      address = data
      return typeof data === 'string' && data ? data : undefined
    } catch (error) {
      // The program was built without the file that names its push project.
      if (String(error).includes('googleServicesFile')) return undefined
      throw error
    }
  },

  listen(listener) {
    let stop = () => {}
    let isWanted = true
    library().then(({addPushTokenListener}) => {
      if (!isWanted) return
      const subscription = addPushTokenListener(({data}) => {
        // Asking a phone for the address calls this as well: without an end, where the listener asks again.
        if (data === address) return
        address = data
        listener()
      })
      stop = () => subscription.remove()
    })
    return () => {
      isWanted = false
      stop()
    }
  },
}

async function listenForMessages(fetchReceiver: () => Promise<PushReceiver>): Promise<void> {
  const {addNotificationReceivedListener, registerTaskAsync} = await library()
  await registerTaskAsync(taskName)
  // On Android the task above also gets the messages that arrive while the program is open.
  if (Platform.OS !== 'ios') return
  addNotificationReceivedListener(async ({request}) => {
    const {identifier, content, trigger} = request
    if (!trigger || !('type' in trigger) || trigger.type !== 'push') return
    const notification = {title: content.title ?? undefined, body: content.body ?? undefined}
    const data = textsIn(contentSentWith(request))
    await (await fetchReceiver()).onMessage({id: identifier, notification, data})
  })
}

async function receive(payload: NotificationTaskPayload, receiver: PushReceiver): Promise<void> {
  if ('actionIdentifier' in payload) await takeAction(payload, receiver)
  else await receiver.onMessage(readMessage(payload))
}

async function takeAction({actionIdentifier, notification}: NotificationResponse, receiver: PushReceiver) {
  const {identifier, content} = notification.request
  const {dismissNotificationAsync} = await library()
  await dismissNotificationAsync(identifier)
  await receiver.onAction(actionIdentifier, content.data ?? readJson(content))
}

/** Before the program is open, the library hands over its own content as it stored it. */
function readJson(content: object): {[key: string]: unknown} {
  const {dataString} = content as {dataString?: string}
  return dataString ? JSON.parse(dataString) : {}
}

function readMessage(payload: Exclude<NotificationTaskPayload, NotificationResponse>): PushMessage {
  const {messageId} = payload as {messageId?: string}
  const {dataString, ...data} = payload.data
  return {id: messageId ?? '', notification: payload.notification ?? undefined, data: textsIn(data)}
}

const textsIn = (data: {[key: string]: unknown} | null | undefined): PushMessage['data'] =>
  Object.fromEntries(
    Object.entries(data ?? {}).filter((entry): entry is [string, string] => typeof entry[1] === 'string'),
  )
