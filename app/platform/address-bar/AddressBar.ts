/** The browser's address bar with its back and forward buttons; on phones, the link that opened the program. */
export interface AddressBar {
  /** The location asked for at launch; '/' when none was. */
  readonly initial: string
  /** Shows a location as the entry with this number: a new one, or in place of the present one. */
  show(location: string, entry: number, isNew: boolean): void
  /** Moves through the entries by so many steps. */
  move(steps: number): void
  /** The number of the entry that a reload has kept, if any. */
  readonly entry: number | undefined
  /** Calls `listener` when the user has gone to another entry, or a link was opened. */
  listen(listener: (location: string, entry: number | undefined) => void): () => void
  /** Calls `goBack` for a phone's back button, which leaves the program when that answers false. */
  listenToBackButton(goBack: () => boolean): () => void
}
