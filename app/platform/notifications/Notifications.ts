export interface DeviceNotification {
  /** A later one with the same id takes its place. */
  readonly id: string
  readonly title: string
  readonly text: string
  /** What the program needs to know when the user taps on it; plain data. */
  readonly content: {readonly [key: string]: unknown}
}

/** What the device shows on the program's behalf while nobody looks at the program. */
export interface Notifications {
  /** Asks the user, once. Call it when there is a reason that they can see. */
  askPermission(): void
  /** False when the user has refused, or not been asked. */
  isAllowed(): Promise<boolean>
  /** Opens the page of the device's settings on which they can allow it. */
  openSettings(): void
  show(notification: DeviceNotification): void
  /** Calls `listener` when the user taps on one, also when that has just opened the program. */
  listen(listener: (content: DeviceNotification['content']) => void): void
}
