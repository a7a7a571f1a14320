import {device} from '#/platform/device'
import {push} from '#/platform/push'
import {pushTokenDelete, pushTokenRegister} from '#/session/operations.generated'
import {SchoolApi} from '#/session/SchoolApi'
import {reportError} from '#/shell/crashReporting'
import {service} from '#/shell/service'

/** Lets the server send messages to this device for as long as somebody is signed in. Never rejects. */
export class PushTokenService {
  #stopListening: (() => void) | undefined

  constructor(private readonly api = service(SchoolApi)) {}

  start(): void {
    this.stop()
    this.#stopListening = push.listen(() => this.#register())
    this.#register()
  }

  stop(): void {
    this.#stopListening?.()
    this.#stopListening = undefined
  }

  async #register(): Promise<void> {
    try {
      const token = await push.token()
      if (!token) return
      await this.api.runGraphQLMutation(pushTokenRegister, {input: {platform: device.type, token}})
    } catch (error) {
      reportError(error, 'PushTokenService', {operation: 'register'})
    }
  }

  async deleteToken(): Promise<void> {
    try {
      const token = await push.token()
      if (token) await this.api.runGraphQLMutation(pushTokenDelete, {token})
    } catch (error) {
      reportError(error, 'PushTokenService', {operation: 'deleteToken'})
    }
  }
}
