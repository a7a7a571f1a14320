import {equalValues} from '#/state/equalValues'

type Listener<State> = (state: State, previous: State) => void

/**
 * What a screen stands on: one immutable state, and methods that change it.
 * Once closed a holder emits nothing more, so a late answer does no harm.
 */
export abstract class StateHolder<State extends object> {
  /** Sees every failure of a holder's own work; the crash reports are attached here. */
  static onFailure: (error: unknown, holder: string) => void = () => {}
  /** Tells the user that a change was not made; the snack bar is attached here. */
  static onChangeFailed: (error: unknown) => void = () => {}
  /** Says that something was deleted, to people who hear the program: others see it. */
  static onRemoved: () => void = () => {}

  /** Whether a new state with the same values as the last one is not delivered. */
  protected readonly comparesByValue: boolean = false

  #state: State
  #emitted = false
  #closed = false
  readonly #listeners = new Set<Listener<State>>()
  readonly #releases: (() => void)[] = []
  #isCovered = false
  /** What `whenSeen` does once the page is seen again. */
  readonly #postponed = new Set<() => void>()

  constructor(initial: State) {
    this.#state = initial
  }

  get state(): State {
    return this.#state
  }

  get isClosed(): boolean {
    return this.#closed
  }

  /** Calls `listener` with each new state and the one before it; returns how to stop. */
  listen = (listener: Listener<State>): (() => void) => {
    this.#listeners.add(listener)
    return () => this.#listeners.delete(listener)
  }

  close(): void {
    if (this.#closed) return
    this.#closed = true
    for (const release of this.#releases.splice(0)) release()
    this.#listeners.clear()
    this.#postponed.clear()
  }

  /** Whether another page lies over its own. */
  get isCovered(): boolean {
    return this.#isCovered
  }

  /** Called by its page when that changes. */
  cover(isCovered: boolean): void {
    this.#isCovered = isCovered
    if (isCovered) return
    const postponed = [...this.#postponed]
    this.#postponed.clear()
    for (const act of postponed) act()
  }

  /** For work at each news, perhaps all day: while the page is covered it waits, and is then done once. */
  whenSeen = (act: () => void) => (): void => {
    if (this.#isCovered) this.#postponed.add(act)
    else act()
  }

  protected emit(change: Partial<State>): void {
    if (this.#closed) return
    const previous = this.#state
    const next = {...previous, ...change}
    if (this.#emitted && this.comparesByValue && equalValues(previous, next)) return
    this.#emitted = true
    this.#state = next
    for (const listener of [...this.#listeners]) listener(next, previous)
  }

  /** Timers, subscriptions and the like are handed here as they are made, and released on closing. */
  protected own(release: () => void): void {
    if (this.#closed) release()
    else this.#releases.push(release)
  }

  protected fail(error: unknown): void {
    StateHolder.onFailure(error, this.constructor.name)
  }
}
