import {requireOptionalNativeModule} from 'expo'
import {applicationId} from 'expo-application'
import {
  Accuracy,
  ActivityType,
  hasStartedLocationUpdatesAsync,
  type LocationObject,
  startLocationUpdatesAsync,
  stopLocationUpdatesAsync,
} from 'expo-location'
import {defineTask} from 'expo-task-manager'
import {AppRegistry, Platform} from 'react-native'
import type {Geolocation, Position, SharingNotice} from '#/platform/geolocation/Geolocation'
import {positionOf} from '#/platform/geolocation/positionOf'
import {followSatellites, needsSatellites} from '#/platform/geolocation/satellites'
import {lifecycle} from '#/platform/lifecycle'

interface Phone {
  /** Whether timers go on, also while the screen is off. */
  keepRunning: (isWanted: boolean) => Promise<void>
}

// iPhones let a program run on for as long as it asks where it is.
const phone = requireOptionalNativeModule<Phone>('Phone')

const task = 'bus-position'

/** An iPhone's failure in a tunnel, after which it goes on looking by itself. */
const noPlaceYet = 0

interface Listener {
  readonly onPosition: (position: Position) => void
  readonly onFailure: (error: unknown) => void
}

/**
 * An Android phone hands positions to the task by jobs, and since Android 16 a program has only so much time for jobs
 * in a day. So the program also asks the satellites by itself.
 */
const isRationed = Platform.OS === 'android' && Platform.Version >= 36
/** In milliseconds: a job's position that comes so soon after one from the satellites is late, or known. */
const freshFor = 20_000
let heardAt = Number.NEGATIVE_INFINITY

let listener: Listener | undefined

/** Settles once nobody listens to positions any more. */
let ended: Promise<void> | undefined
let tellOfEnd = () => {}

/** The phone takes one order after the other: a late end would undo the next beginning. */
let orders: Promise<unknown> = Promise.resolve()
const order = (action: () => Promise<unknown>) => {
  const done = orders.then(action)
  orders = done.catch(() => {})
  return done
}

export const share: Geolocation['share'] = (notice, onPosition, onFailure) => {
  const mine = {onPosition, onFailure}
  listener = mine
  ended ??= new Promise(resolve => {
    tellOfEnd = resolve
  })
  const start = () => order(() => begin(notice)).catch(error => listener === mine && onFailure(error))
  start()
  const stopFollowing = followBeside(onPosition, onFailure)
  // Sharing that goes on out of sight has lost its notification, without which phones soon tell nothing more.
  const stopListening = lifecycle.isInForeground
    ? () => {}
    : lifecycle.listen(isInForeground => isInForeground && listener === mine && start())
  return () => {
    stopListening()
    stopFollowing()
    if (listener !== mine) return
    listener = undefined
    order(end)
      .catch(() => {})
      .then(() => {
        if (listener) return
        tellOfEnd()
        ended = undefined
      })
  }
}

function followBeside(onPosition: Listener['onPosition'], onFailure: Listener['onFailure']): () => void {
  if (needsSatellites()) return followSatellites(onPosition, onFailure)
  if (!isRationed) return () => {}
  const hear = (position: Position) => {
    heardAt = Date.now()
    onPosition(position)
  }
  // Phones without satellites still have the jobs.
  return followSatellites(hear, () => {})
}

/**
 * Call it while the program loads, also when nobody sees it. The phone may have ended the program in the middle of
 * sharing, and loads it again for the next position: `resume` has to listen again, and says whether there is any
 * reason to share.
 */
export function defineSharingTask(resume: () => Promise<boolean>): void {
  // While this task runs, the phone keeps the program's timers going.
  AppRegistry.registerHeadlessTask('keep-running', () => () => new Promise(() => {}))
  defineTask<{locations?: LocationObject[]}>(task, async ({data, error}) => {
    const isLoadedForThis = !listener
    if (isLoadedForThis && !(await resume())) {
      await order(end)
      return
    }
    if (error && error.code !== noPlaceYet) listener?.onFailure(error)
    if (Date.now() - heardAt > freshFor)
      for (const location of data?.locations ?? []) listener?.onPosition(positionOf(location))
    // The phone ends a program that it has loaded for a task together with that task, before anything is sent.
    if (isLoadedForThis) await ended
  })
}

async function begin({title, text, channelName}: SharingNotice): Promise<void> {
  // A phone that refuses to keep timers going still tells where it is.
  await phone?.keepRunning(true).catch(() => {})
  // A phone that has loaded the program for the next position shares already, and begins nothing out of sight.
  if (!lifecycle.isInForeground && (await hasStartedLocationUpdatesAsync(task))) return
  if (Platform.OS === 'android') await nameChannel(channelName)
  await startLocationUpdatesAsync(task, {
    accuracy: Accuracy.High,
    timeInterval: 6000,
    distanceInterval: 10,
    activityType: ActivityType.AutomotiveNavigation,
    pausesUpdatesAutomatically: false,
    showsBackgroundLocationIndicator: true,
    foregroundService: {notificationTitle: title, notificationBody: text},
  })
}

async function end(): Promise<void> {
  await phone?.keepRunning(false).catch(() => {})
  await stopLocationUpdatesAsync(task)
}

/** The library would name the channel after the program, but takes one that is there. */
async function nameChannel(name: string): Promise<void> {
  const {AndroidImportance, setNotificationChannelAsync} = await import('expo-notifications')
  await setNotificationChannelAsync(`${applicationId}:${task}`, {name, importance: AndroidImportance.LOW})
}
