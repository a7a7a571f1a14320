import {EventStreamClient} from '#/session/EventStreamClient'
import {Signal, ThrottledSignal} from '#/state/Signal'

/** Says, while somebody is signed in, that the server has something new. Listeners then load it again. */
export class RealtimeService {
  /** For the notification lists and the badges. */
  readonly notifications = new ThrottledSignal(2000)
  /** The category of a message that was pushed to this device. */
  readonly categories = new ThrottledSignal<string | undefined>(2000)
  /** For the conversations. */
  readonly messages = new Signal()
  /** When the user signed in; pages have loaded what happened before. */
  startedAt = Date.now()
  /** When the event stream was opened. */
  openedAt = Number.NEGATIVE_INFINITY

  readonly #stream = new EventStreamClient({
    path: '/notifications/stream',
    patience: {answer: 35, silence: 35, afterFirstSign: true},
    // Also the first time: on a slow line the first page may have been loaded before.
    onOpen: () => {
      this.openedAt = Date.now()
      this.notifications.emit()
      this.messages.emit()
    },
    onEvent: ({type}) => {
      if (type === 'NOTIFICATION_NEW') this.notifications.emit()
      if (type === 'MESSAGE_NEW') this.messages.emit()
    },
  })

  start(): void {
    this.stop()
    this.startedAt = Date.now()
    this.#stream.open()
  }

  stop(): void {
    this.#stream.close()
    this.notifications.quiet()
    this.categories.quiet()
  }
}
