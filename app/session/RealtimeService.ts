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

  readonly #stream = new EventStreamClient({
    path: '/notifications/stream',
    patience: {answer: 35, silence: 35, afterFirstSign: true},
    onReturn: () => {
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
    this.#stream.open()
  }

  stop(): void {
    this.#stream.close()
    this.notifications.quiet()
    this.categories.quiet()
  }
}
