/** The service that sends out corrected program code between two releases of the store. */
export interface CodeUpdates {
  /** False in browsers, in development, and in builds that name no such service. */
  readonly isAvailable: boolean
  /** Whether there is code that this device has not fetched yet. */
  hasNews(): Promise<boolean>
  /** Fetches the waiting code; it runs from the next start on. */
  fetch(): Promise<void>
}
