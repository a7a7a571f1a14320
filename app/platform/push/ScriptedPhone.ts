import type {DeviceNotification, Notifications} from '#/platform/notifications/Notifications'
import type {PushMessage, PushReceiver, PushService} from '#/platform/push/PushService'

/** For tests: a phone to which the school can send messages, with the notifications that its user sees. */
export class ScriptedPhone {
  /** The notifications on its screen, by their ids. */
  readonly shown = new Map<string, DeviceNotification>()
  address: string | undefined = 'phone-1'
  readonly #addressListeners = new Set<() => void>()

  /** Stands in for the two services that the program finds on a device. */
  constructor(push: PushService, notifications: Notifications) {
    const device: Partial<PushService> = {
      token: async () => this.address,
      listen: listener => {
        this.#addressListeners.add(listener)
        return () => this.#addressListeners.delete(listener)
      },
    }
    const screen: Partial<Notifications> = {
      show: async notification => void this.shown.set(notification.id, notification),
      dismissAll: () => this.shown.clear(),
    }
    Object.assign(push, device)
    Object.assign(notifications, screen)
  }

  changeAddress(address: string): void {
    this.address = address
    for (const listener of this.#addressListeners) listener()
  }

  deliver = (receiver: PushReceiver, message: Partial<PushMessage>) =>
    receiver.onMessage({id: 'message-1', data: {}, ...message})
}
