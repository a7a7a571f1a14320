/** A text that outlasts the program, and that nobody else can read. */
export interface SealedText {
  /** Undefined where there is none, or none that can still be read. Rejects while a phone is locked. */
  read(): Promise<string | undefined>
  write(text: string): Promise<void>
  /** Leaves nothing of it behind. */
  remove(): Promise<void>
}
