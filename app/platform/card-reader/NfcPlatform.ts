/** The device's own reader of cards that are held to it. */
export interface NfcPlatform {
  availability: () => Promise<'enabled' | 'disabled' | 'missing'>
  /** Tells the number of each card, as hexadecimal digits, until the session is stopped. Some devices show `prompt`. */
  startSession: (prompt: string, onCard: (id: string) => void) => Promise<void>
  stopSession: () => Promise<void>
}
