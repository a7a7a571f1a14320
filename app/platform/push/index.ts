import type {NotificationResponse, NotificationTaskPayload} from 'expo-notifications'
import {defineTask} from 'expo-task-manager'
import {Platform} from 'react-native'
import type {PushMessage, PushReceiver, PushService} from '#/platform/push/PushService'

const library = () => import('expo-notifications')

const taskName = 'school-messages'

export const push: PushService = {
  define(fetchReceiver) {
    defineTask<NotificationTaskPayload>(taskName, async ({data}) => receive(data, await fetchReceiver()))
    // Without it the phone still hears of everything while the program is open.
    listenForMessages(fetchReceiver).catch(() => {})
  },

  async token() {
    const {getDevicePushTokenAsync} = await library()
    try {
      const {data} = await getDevicePushTokenAsync()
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
      const subscription = addPushTokenListener(listener)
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
  // Android runs the task for these as well.
  if (Platform.OS !== 'ios') return
  addNotificationReceivedListener(async ({request: {identifier, content, trigger}}) => {
    if (!trigger || !('type' in trigger) || trigger.type !== 'push') return
    const {title, body, data} = content
    const notification = {title: title ?? undefined, body: body ?? undefined}
    await (await fetchReceiver()).onMessage({id: identifier, notification, data: textsIn(data)})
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

/** Before the program is open, the library hands its own content over as it stored it. */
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
