import {applicationId} from 'expo-application'
import {
  Accuracy,
  ActivityType,
  getCurrentPositionAsync,
  getForegroundPermissionsAsync,
  hasServicesEnabledAsync,
  type LocationObject,
  requestForegroundPermissionsAsync,
  startLocationUpdatesAsync,
  stopLocationUpdatesAsync,
  watchPositionAsync,
} from 'expo-location'
import {defineTask} from 'expo-task-manager'
import {Platform} from 'react-native'
import type {Geolocation, Position, SharingNotice} from '#/platform/geolocation/Geolocation'

const task = 'bus-position'

function positionOf({coords, timestamp}: LocationObject): Position {
  const {latitude, longitude, accuracy, speed, heading} = coords
  return {
    latitude,
    longitude,
    accuracy: accuracy ?? undefined,
    speed: speed ?? undefined,
    heading: heading ?? undefined,
    time: new Date(timestamp),
  }
}

const pause = (milliseconds: number) => new Promise(resolve => setTimeout(resolve, milliseconds))

interface Listener {
  readonly onPosition: (position: Position) => void
  readonly onFailure: (error: unknown) => void
}

let listener: Listener | undefined

/** The phone takes one order after the other, or a late end would undo the next beginning. */
let orders: Promise<unknown> = Promise.resolve()
const order = <Result>(action: () => Promise<Result>) => {
  const done = orders.then(action)
  orders = done.catch(() => {})
  return done
}

export const geolocation: Geolocation = {
  async readiness(mayAsk) {
    if (!(await hasServicesEnabledAsync())) return 'serviceDisabled'
    let permission = await getForegroundPermissionsAsync()
    if (!permission.granted && permission.canAskAgain && mayAsk) {
      permission = await requestForegroundPermissionsAsync()
    }
    if (!permission.granted) return 'permissionDenied'
    const isRough = permission.android?.accuracy === 'coarse' || permission.ios?.accuracy === 'reduced'
    return isRough ? 'reducedAccuracy' : 'ok'
  },

  async current() {
    const late = pause(15_000).then(() => Promise.reject(new Error('No position within 15 seconds')))
    return positionOf(await Promise.race([getCurrentPositionAsync({accuracy: Accuracy.High}), late]))
  },

  watch(onPosition, onFailure) {
    const options = {accuracy: Accuracy.High, distanceInterval: 0}
    const watching = watchPositionAsync(options, position => onPosition(positionOf(position)), onFailure)
    watching.catch(onFailure)
    return () => void watching.then(subscription => subscription.remove()).catch(() => {})
  },

  share(notice, onPosition, onFailure) {
    const mine = {onPosition, onFailure}
    listener = mine
    order(() => begin(notice)).catch(error => listener === mine && onFailure(error))
    return () => {
      if (listener !== mine) return
      listener = undefined
      order(() => stopLocationUpdatesAsync(task)).catch(() => {})
    }
  },

  define(resume) {
    defineTask<{locations?: LocationObject[]}>(task, async ({data, error}) => {
      if (!listener && !(await resume())) {
        await order(() => stopLocationUpdatesAsync(task))
        return
      }
      if (error) listener?.onFailure(error)
      for (const location of data?.locations ?? []) listener?.onPosition(positionOf(location))
      // While the screen is off a phone runs the program's timers only until this is done: by then the next is due.
      await pause(12_000)
    })
  },
}

async function begin({title, text, channelName}: SharingNotice): Promise<void> {
  if (Platform.OS === 'android') await nameChannel(channelName)
  await startLocationUpdatesAsync(task, {
    accuracy: Accuracy.High,
    timeInterval: 6000,
    // A bus that stands still keeps the program awake as well.
    distanceInterval: 0,
    activityType: ActivityType.AutomotiveNavigation,
    pausesUpdatesAutomatically: false,
    showsBackgroundLocationIndicator: true,
    foregroundService: {notificationTitle: title, notificationBody: text},
  })
}

/** The library would call the channel like the program, but takes one that is there. */
async function nameChannel(name: string): Promise<void> {
  const {AndroidImportance, setNotificationChannelAsync} = await import('expo-notifications')
  await setNotificationChannelAsync(`${applicationId}:${task}`, {name, importance: AndroidImportance.LOW})
}
