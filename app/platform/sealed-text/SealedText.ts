/** A text that outlasts the program, and that no other program can read. */
export interface SealedText {
  /** Undefined where there is no text, or one that can no longer be read. Rejects while a phone is locked. */
  read(): Promise<string | undefined>
  write(text: string): Promise<void>
  /** Removes the text, and with it the key that it was encrypted with. */
  remove(): Promise<void>
}
