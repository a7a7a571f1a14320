/** The device's own reader of cards that are held to it. */
export interface NfcPlatform {
  availability: () => Promise<'enabled' | 'disabled' | 'missing'>
  /**
   * Tells the number of each card, as hexadecimal digits, until the session is stopped. Some devices show `prompt` in a
   * panel of their own, by which their user can end the session too.
   */
  startSession: (prompt: string, onCard: (id: string) => void, onEnd: () => void) => Promise<void>
  /** Shows a text on that panel, which covers the program's own messages. */
  say: (text: string) => void
  stopSession: () => Promise<void>
}
