import type {NotificationResponse} from 'expo-notifications'
import {Linking, Platform} from 'react-native'
import type {Notifications} from '#/platform/notifications/Notifications'

const library = () => import('expo-notifications')

const channel = 'general'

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

  openSettings: ignoringFailure(() => Linking.openSettings()),

  show: ignoringFailure(async ({id, title, text, content}) => {
    const {AndroidImportance, scheduleNotificationAsync, setNotificationChannelAsync} = await library()
    if (Platform.OS === 'android') {
      await setNotificationChannelAsync(channel, {name: 'Sudrin', importance: AndroidImportance.DEFAULT})
    }
    await scheduleNotificationAsync({
      identifier: id,
      content: {title, body: text, data: {...content}},
      trigger: Platform.OS === 'android' ? {channelId: channel} : null,
    })
  }),

  listen: ignoringFailure(async listener => {
    const {
      addNotificationResponseReceivedListener,
      clearLastNotificationResponse,
      getLastNotificationResponse,
    } = await library()
    const tell = ({notification}: NotificationResponse) => listener(notification.request.content.data ?? {})
    const opened = getLastNotificationResponse()
    if (opened) tell(opened)
    clearLastNotificationResponse()
    addNotificationResponseReceivedListener(tell)
  }),
}

/** A phone that shows no notifications still does everything else. */
function ignoringFailure<Given extends unknown[]>(act: (...given: Given) => Promise<void>) {
  return (...given: Given): void => void act(...given).catch(() => {})
}
