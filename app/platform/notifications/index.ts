import type {NotificationResponse} from 'expo-notifications'
import {Linking, Platform} from 'react-native'
import {
  type ChannelId,
  channels,
  type NotificationChannel,
  retiredChannels,
} from '#/platform/notifications/channels'
import {contentSentWith} from '#/platform/notifications/contentSentWith'
import type {Notifications} from '#/platform/notifications/Notifications'

const library = () => import('expo-notifications')

/** The ids of notifications that are so urgent that the phone shows them over the open program too. */
const urgent = new Set<string>()

export const notifications: Notifications = {
  askPermission: ignoringFailure(async () => {
    const {getPermissionsAsync, requestPermissionsAsync} = await library()
    const {granted, canAskAgain} = await getPermissionsAsync()
    if (!granted && canAskAgain) await requestPermissionsAsync()
  }),

  async isAllowed() {
    const {getPermissionsAsync, IosAuthorizationStatus} = await library()
    const {granted, ios} = await getPermissionsAsync()
    return granted || ios?.status === IosAuthorizationStatus.PROVISIONAL
  },

  openSettings: () => void Linking.openSettings().catch(() => {}),

  show: ignoringFailure(async ({id, title, text, content, channel = 'general', action}) => {
    const {AndroidNotificationPriority, scheduleNotificationAsync, setNotificationCategoryAsync} =
      await library()
    await ensureInitialized()
    if (action) {
      const button = {
        identifier: action.id,
        buttonTitle: action.label,
        options: {opensAppToForeground: false},
      }
      await setNotificationCategoryAsync(action.id, [button])
    }
    if (channel !== 'general') urgent.add(id)
    const {sound, isAlarm} = channelCalled(channel)
    await scheduleNotificationAsync({
      identifier: id,
      content: {
        title,
        body: text,
        data: {...content},
        priority: AndroidNotificationPriority[isAlarm ? 'MAX' : 'HIGH'],
        ...(sound && {sound: `${sound}.wav`}),
        ...(action && {categoryIdentifier: action.id}),
      },
      trigger: Platform.OS === 'android' ? {channelId: channel} : null,
    })
  }),

  dismissAll: ignoringFailure(async () => (await library()).dismissAllNotificationsAsync()),

  listen: ignoringFailure(async listener => {
    const {
      addNotificationResponseReceivedListener,
      clearLastNotificationResponse,
      DEFAULT_ACTION_IDENTIFIER,
      dismissNotificationAsync,
      getLastNotificationResponse,
    } = await library()
    const tell = ({notification, actionIdentifier}: NotificationResponse) => {
      const {request} = notification
      const isTap = actionIdentifier === DEFAULT_ACTION_IDENTIFIER
      if (!isTap) void dismissNotificationAsync(request.identifier)
      listener(contentSentWith(request), isTap ? undefined : actionIdentifier)
    }
    const opened = getLastNotificationResponse()
    if (opened) tell(opened)
    clearLastNotificationResponse()
    addNotificationResponseReceivedListener(tell)
    // Done at the start, so that the user finds the channels in the phone's settings before anything was shown on them.
    await ensureInitialized()
  }),
}

let initialization: Promise<void> | undefined

/** Sets the device up once, however many ask for it at once; a failure is tried again with the next notification. */
function ensureInitialized(): Promise<void> {
  initialization ??= initialize().catch(error => {
    initialization = undefined
    throw error
  })
  return initialization
}

async function initialize(): Promise<void> {
  const {deleteNotificationChannelAsync, setNotificationHandler} = await library()
  setNotificationHandler({
    async handleNotification({request}) {
      const isShown = urgent.has(request.identifier)
      return {
        shouldShowBanner: isShown,
        shouldShowList: isShown,
        shouldPlaySound: isShown,
        shouldSetBadge: false,
      }
    },
  })
  if (Platform.OS !== 'android') return
  for (const channel of channels) await createChannel(channel)
  for (const id of retiredChannels) await deleteNotificationChannelAsync(id)
}

async function createChannel({id, name, sound, isAlarm = false}: NotificationChannel): Promise<void> {
  const {AndroidAudioUsage, AndroidImportance, setNotificationChannelAsync} = await library()
  await setNotificationChannelAsync(id, {
    name,
    importance: AndroidImportance[isAlarm ? 'MAX' : 'HIGH'],
    enableVibrate: true,
    enableLights: false,
    showBadge: true,
    audioAttributes: {usage: AndroidAudioUsage[isAlarm ? 'ALARM' : 'NOTIFICATION']},
    ...(sound && {sound: `${sound}.wav`}),
  })
}

const channelCalled = (id: ChannelId): NotificationChannel => channels.find(channel => channel.id === id)!

/** A phone that shows no notifications still does everything else. */
function ignoringFailure<Given extends unknown[]>(act: (...given: Given) => Promise<unknown>) {
  return async (...given: Given): Promise<void> => {
    await act(...given).catch(() => {})
  }
}
