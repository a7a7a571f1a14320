import {setTimeout as wait} from 'node:timers/promises'
import type {Members} from './idle'
import type {System} from './systems'

const granted = {status: 'granted', granted: true, canAskAgain: true, expires: 'never'}
const pushAddress = 'phone-1'
/** A program that asks more often than this has not understood the answer. */
const mostQuestions = 20

/** How the phone has the program loaded, and ends it again. */
interface Loader {
  readonly isLoaded: () => boolean
  readonly load: () => void
  readonly end: () => void
}

/**
 * The services that a phone has for a program also while nobody sees it, as the native half of Expo's modules offers
 * them: it keeps what is stored, shows notifications, tells where it is, and loads the program for a task.
 */
export class PhoneServices {
  readonly texts = new Map<string, string>()
  readonly secrets = new Map<string, string>()
  /** What its screen reader was asked to say. */
  readonly said: string[] = []
  appState: 'active' | 'background' = 'background'
  isLocked = false
  /** Without reception the phone still says that it has a network, as in a cell that carries nothing. */
  hasReception = true
  /** Tells the program an event of one of its modules. */
  tell: (module: string, event: string, details: object) => void = () => {}
  /** The names of the tasks for which the program wants to be loaded unseen. */
  readonly #tasks = new Set<string>()
  /** The ids of the tasks that run just now. */
  readonly #events = new Set<string>()
  #isLoadedForTask = false
  /** By their ids: what lies among the phone's notifications, and what the open program has not decided on yet. */
  readonly #notices = new Map<string, Members>()
  readonly #undecided = new Map<string, Members>()
  /** The tap that has opened the program. */
  #opening: Members | null = null
  #position = {latitude: 33.5, longitude: 36.3}
  #questions = 0
  #count = 0

  constructor(
    private readonly system: System,
    private readonly loader: Loader,
    private readonly complain: (problem: string) => void,
  ) {}

  send: typeof fetch = (...request) =>
    this.hasReception
      ? fetch(...request)
      : Promise.reject(new TypeError('fetch failed', {cause: {code: 'ENOTFOUND'}}))

  findNotice = (title: string): Members | undefined =>
    [...this.#notices.values()].find(({content}) => content.title === title)

  /** A message of the school arrives that the program has to show. */
  handOver(data: {readonly [name: string]: string}): void {
    const messageId = `message-${++this.#count}`
    const message = {messageId, data: {dataString: data.body ?? null, ...data}, notification: null}
    this.#run('school-messages', message)
  }

  /** A message of the school arrives. */
  receive(data: {readonly [name: string]: string}): void {
    if (this.system === 'android') {
      this.handOver(data)
      return
    }
    const id = `message-${++this.#count}`
    // An iPhone shows the message by itself, and keeps the rest of the data beside its content.
    const {title, body} = data
    const trigger = {type: 'push', payload: {aps: {alert: {title, body}}, ...data}}
    this.#notices.set(id, {identifier: id, content: {title, body, data: null}, trigger})
  }

  /** Somebody taps on a notification. */
  answer(title: string): void {
    const request = this.findNotice(title)!
    this.#notices.delete(request.identifier)
    const actionIdentifier = 'expo.modules.notifications.actions.DEFAULT'
    this.#opening = {actionIdentifier, notification: {date: Date.now(), request}}
    this.tell('ExpoNotificationsEmitter', 'onDidReceiveNotificationResponse', this.#opening)
  }

  moveTo(latitude: number, longitude: number): void {
    this.#position = {latitude, longitude}
    this.#run('bus-position', {locations: [this.#location()]})
  }

  /** By their native names. */
  readonly modules: Members = {
    ExpoTaskManager: {
      EVENT_NAME: 'task',
      isTaskRegisteredAsync: async (task: string) => this.#tasks.has(task),
      notifyTaskFinishedAsync: (_: string, {eventId}: Members) => this.#finish(eventId),
    },
    ExpoBackgroundTask: {
      getStatusAsync: async () => 2,
      registerTaskAsync: async (task: string) => void this.#tasks.add(task),
      unregisterTaskAsync: async (task: string) => this.#forget(task),
    },
    ExpoBackgroundNotificationTasksModule: {
      registerTaskAsync: async (task: string) => void this.#tasks.add(task),
    },
    ExpoPushTokenManager: {
      getDevicePushTokenAsync: async () => {
        if (++this.#questions > mostQuestions) this.complain('It asks for its address again and again')
        const event = {devicePushToken: pushAddress}
        setImmediate(() => this.tell('ExpoPushTokenManager', 'onDevicePushToken', event))
        return pushAddress
      },
    },
    ExpoNotificationPermissionsModule: {
      getPermissionsAsync: async () => granted,
      requestPermissionsAsync: async () => granted,
    },
    ExpoNotificationsEmitter: {
      getLastNotificationResponse: () => this.#opening,
      clearLastNotificationResponse: () => {
        this.#opening = null
      },
    },
    ExpoNotificationScheduler: {
      scheduleNotificationAsync: async (id: string, {data, ...content}: Members, trigger: Members) => {
        const sent = this.system === 'android' ? {dataString: JSON.stringify(data)} : {data}
        const request = {identifier: id, content: {...content, ...sent}, trigger}
        if (this.appState === 'background') this.#notices.set(id, request)
        else {
          this.#undecided.set(id, request)
          const notification = {date: Date.now(), request}
          this.tell('ExpoNotificationsHandlerModule', 'onHandleNotification', {id, notification})
        }
        return id
      },
    },
    ExpoNotificationsHandlerModule: {
      handleNotificationAsync: async (id: string, {shouldShowBanner}: Members) => {
        if (shouldShowBanner) this.#notices.set(id, this.#undecided.get(id)!)
        this.#undecided.delete(id)
      },
    },
    ExpoNotificationPresenter: {
      dismissNotificationAsync: async (id: string) => void this.#notices.delete(id),
      dismissAllNotificationsAsync: async () => this.#notices.clear(),
    },
    ExpoLocation: {
      hasServicesEnabledAsync: async () => true,
      getForegroundPermissionsAsync: async () => ({...granted, android: {accuracy: 'fine'}}),
      getCurrentPositionAsync: async () => this.#location(),
      hasStartedLocationUpdatesAsync: async (task: string) => this.#tasks.has(task),
      startLocationUpdatesAsync: async (task: string) => {
        if (this.appState === 'background') throw new Error('The phone begins this only in sight')
        this.#tasks.add(task)
      },
      stopLocationUpdatesAsync: async (task: string) => this.#forget(task),
    },
    Phone: {
      mayRunInBackground: () => true,
      isLaunched: () => true,
      needsSatellites: () => false,
      drawsMaps: () => true,
    },
  }

  #location(): Members {
    const coords = {...this.#position, altitude: 700, accuracy: 5, altitudeAccuracy: 5, heading: 90, speed: 9}
    return {coords, timestamp: Date.now()}
  }

  #forget(task: string): void {
    if (!this.#tasks.delete(task)) throw new Error(`The phone knows no task "${task}"`)
  }

  #run(taskName: string, data: object): void {
    if (!this.#tasks.has(taskName)) return
    if (!this.loader.isLoaded()) {
      this.#isLoadedForTask = true
      this.loader.load()
    }
    const eventId = `event-${++this.#count}`
    this.#events.add(eventId)
    this.tell('ExpoTaskManager', 'task', {data, error: null, executionInfo: {eventId, taskName}})
  }

  /** A program that was loaded for a task ends with it, unless it has been opened since. */
  async #finish(eventId: string): Promise<void> {
    this.#events.delete(eventId)
    // A phone gives ten times as long.
    await wait(200)
    if (!this.#isLoadedForTask || this.#events.size > 0) return
    this.#isLoadedForTask = false
    if (this.appState === 'background') this.loader.end()
  }
}
