/** Whether this device is reporting a bus trip. `trip-tracking` sets `isRunning` once it is loaded. */
export class TrackedTrip {
  isRunning: () => boolean = () => false
  /** A trip was begun here before a restart, and the school has not said yet whether it still runs. */
  isLookedFor = false

  get mayBeRunning(): boolean {
    return this.isRunning() || this.isLookedFor
  }
}
