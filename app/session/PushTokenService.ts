import {device} from '#/platform/device'
import {notifications} from '#/platform/notifications'
import {push} from '#/platform/push'
import {GraphQLApiEndpoint} from '#/session/GraphQLApiEndpoint'
import {pushTokenDelete, pushTokenRegister} from '#/session/operations.generated'
import {reportError} from '#/shell/crashReporting'
import {service} from '#/shell/service'

/** In milliseconds; each further one takes twice as long, up to an hour. */
const firstPause = 15_000

/** Lets the server send messages to this device for as long as somebody is signed in. Never rejects. */
export class PushTokenService {
  #stopListening = () => {}
  #isWanted = false
  #registration: Promise<void> | undefined
  #isStale = false
  #nextAttempt: ReturnType<typeof setTimeout> | undefined
  #failures = 0

  constructor(private readonly api = service(GraphQLApiEndpoint)) {}

  /** Also after a change of school: there the same person is another user. */
  start(): void {
    this.stop()
    this.#isWanted = true
    this.#failures = 0
    this.#stopListening = push.listen(() => this.register())
    void this.register()
  }

  stop(): void {
    this.#isWanted = false
    clearTimeout(this.#nextAttempt)
    this.#stopListening()
  }

  /** However often it is called while a registration runs, only one more follows. */
  register(): Promise<void> {
    this.#isStale = true
    this.#registration ??= this.#registerAll().finally(() => {
      this.#registration = undefined
    })
    return this.#registration
  }

  async #registerAll(): Promise<void> {
    let last: string | undefined
    while (this.#isStale && this.#isWanted) {
      this.#isStale = false
      try {
        last = await this.#registerOnce(last)
        this.#failures = 0
      } catch (error) {
        reportError(error, 'PushTokenService', {operation: 'register'})
        this.#tryLater()
      }
    }
  }

  /** Until the server knows the device's new user, it sends messages for the user before. */
  #tryLater(): void {
    clearTimeout(this.#nextAttempt)
    if (!this.#isWanted) return
    const pause = Math.min(firstPause * 2 ** this.#failures++, 3_600_000)
    this.#nextAttempt = setTimeout(() => this.register(), pause)
  }

  /** `last` is the token that was just registered: the same one is not registered again. */
  async #registerOnce(last: string | undefined): Promise<string | undefined> {
    const token = await push.token()
    if (!token) return last
    await notifications.askPermission()
    const registration = `${this.api.session} ${token}`
    if (registration === last || !this.#isWanted) return last
    await this.api.runGraphQLMutation(pushTokenRegister, {input: {platform: device.type, token}})
    return registration
  }

  /** Call `stop` before. What is still being registered would otherwise reach the server after this. */
  async deleteToken(): Promise<void> {
    try {
      await this.#registration
      const token = await push.token()
      if (token) await this.api.runGraphQLMutation(pushTokenDelete, {token})
    } catch (error) {
      reportError(error, 'PushTokenService', {operation: 'deleteToken'})
    }
  }
}
