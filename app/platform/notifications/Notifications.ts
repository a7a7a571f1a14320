import type {ChannelId} from '#/platform/notifications/channels'

export interface DeviceNotification {
  /** A later one with the same id takes its place. */
  readonly id: string
  readonly title: string
  readonly text: string
  /** What the program needs to know when the user taps on it; plain data. */
  readonly content: {readonly [key: string]: unknown}
  /** Of any but `general` the user hears also while the program is open. */
  readonly channel?: ChannelId
  /** A button that does something without opening the program. */
  readonly action?: {readonly id: string; readonly label: string} | undefined
}

/** What the device shows on the program's behalf while nobody looks at the program. */
export interface Notifications {
  /** Asks the user, once. Call it when there is a reason that they can see. Resolves when they have answered. */
  askPermission(): Promise<void>
  /** False when the user has refused, or not been asked. */
  isAllowed(): Promise<boolean>
  /** Opens the page of the device's settings on which they can allow it. */
  openSettings(): void
  show(notification: DeviceNotification): Promise<void>
  /** Takes away all that the device still shows. */
  dismissAll(): void
  /** Calls `listener` when the user taps on one, or on its button, also when that has just opened the program. */
  listen(listener: (content: DeviceNotification['content'], action: string | undefined) => void): void
}
