/** One entry of the browser's history, which keeps it over a reload. */
export interface Entry {
  readonly number: number
  /** Simple values, by which the router shows the same pages again. */
  readonly content: unknown
}

/** The browser's address bar with its back and forward buttons; on phones, the link that opened the program. */
export interface AddressBar {
  /** The location asked for at launch; '/' when none was. */
  readonly initial: string
  /** Shows a location as the entry with this number: a new one, or in place of the present one. */
  show(location: string, entry: Entry, isNew: boolean): void
  /** Moves through the entries by so many steps. */
  move(steps: number): void
  /** The entry that a reload has kept, if any. */
  readonly entry: Entry | undefined
  /** Calls `listener` when the user has gone to another entry, or has opened a link, which has none. */
  listen(listener: (location: string, entry: Entry | undefined) => void): () => void
  /** Calls `goBack` for a phone's back button; the program is left when it answers false. */
  listenToBackButton(goBack: () => boolean): () => void
}
