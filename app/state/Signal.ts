/** Tells its listeners that something has happened. */
export class Signal<Value = void> {
  readonly #listeners = new Set<(value: Value) => void>()

  /** Returns how to stop. */
  listen = (listener: (value: Value) => void): (() => void) => {
    this.#listeners.add(listener)
    return () => this.#listeners.delete(listener)
  }

  emit(value: Value): void {
    for (const listener of [...this.#listeners]) listener(value)
  }
}

/** Speaks at most once in a while. Values that come in between are told at its end, each of them once. */
export class ThrottledSignal<Value = void> extends Signal<Value> {
  #pause: ReturnType<typeof setTimeout> | undefined
  readonly #waiting = new Set<Value>()

  constructor(private readonly milliseconds: number) {
    super()
  }

  override emit(value: Value): void {
    this.#waiting.add(value)
    if (this.#pause === undefined) this.#speak()
  }

  #speak(): void {
    const values = [...this.#waiting]
    this.quiet()
    if (values.length === 0) return
    this.#pause = setTimeout(() => this.#speak(), this.milliseconds)
    for (const value of values) super.emit(value)
  }

  /** Forgets what has not been told yet. */
  quiet(): void {
    clearTimeout(this.#pause)
    this.#pause = undefined
    this.#waiting.clear()
  }
}
