import type {ChannelId} from '#/platform/notifications/channels'

export interface DeviceNotification {
  /** A later notification with the same id takes its place. */
  readonly id: string
  readonly title: string
  readonly text: string
  /** Plain data, which the program gets back when the user taps on the notification. */
  readonly content: {readonly [key: string]: unknown}
  /** The phone shows all but those of `general` over the open program, too. */
  readonly channel?: ChannelId
  /** A button that does something without opening the program. */
  readonly action?: {readonly id: string; readonly label: string} | undefined
}

/** The notifications that the device shows on the program's behalf. */
export interface Notifications {
  /** Asks the user, once. Call it when there is a reason that they can see. Resolves when they have answered. */
  askPermission(): Promise<void>
  /** False when the user has refused notifications, or not been asked. */
  isAllowed(): Promise<boolean>
  /** Opens the page of the device's settings on which the user can allow them. */
  openSettings(): void
  show(notification: DeviceNotification): Promise<void>
  /** Removes all of the program's notifications. */
  dismissAll(): void
  /** Calls `listener` after a tap on a notification or its button, also when that has just opened the program. */
  listen(listener: (content: DeviceNotification['content'], action: string | undefined) => void): void
}
