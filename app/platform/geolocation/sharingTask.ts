import {applicationId} from 'expo-application'
import {
  Accuracy,
  ActivityType,
  type LocationObject,
  startLocationUpdatesAsync,
  stopLocationUpdatesAsync,
} from 'expo-location'
import {defineTask} from 'expo-task-manager'
import {Platform} from 'react-native'
import type {Geolocation, Position, SharingNotice} from '#/platform/geolocation/Geolocation'
import {positionOf} from '#/platform/geolocation/positionOf'

const task = 'bus-position'

interface Listener {
  readonly onPosition: (position: Position) => void
  readonly onFailure: (error: unknown) => void
}

let listener: Listener | undefined

/** The phone takes one order after the other, or a late end would undo the next beginning. */
let orders: Promise<unknown> = Promise.resolve()
const order = (action: () => Promise<unknown>) => {
  const done = orders.then(action)
  orders = done.catch(() => {})
  return done
}

export const share: Geolocation['share'] = (notice, onPosition, onFailure) => {
  const mine = {onPosition, onFailure}
  listener = mine
  order(() => begin(notice)).catch(error => listener === mine && onFailure(error))
  return () => {
    if (listener !== mine) return
    listener = undefined
    order(() => stopLocationUpdatesAsync(task)).catch(() => {})
  }
}

/**
 * Call it while the program loads, also when nobody sees it. The phone may have ended the program in the middle of
 * sharing, and loads it again for the next position: `resume` has to listen again, and says whether there is any
 * reason to share.
 */
export function defineSharingTask(resume: () => Promise<boolean>): void {
  defineTask<{locations?: LocationObject[]}>(task, async ({data, error}) => {
    if (!listener && !(await resume())) {
      await order(() => stopLocationUpdatesAsync(task))
      return
    }
    if (error) listener?.onFailure(error)
    for (const location of data?.locations ?? []) listener?.onPosition(positionOf(location))
    // While the screen is off a phone runs the program's timers only until this is done: by then the next is due.
    await new Promise(resolve => setTimeout(resolve, 12_000))
  })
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
