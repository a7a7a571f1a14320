/** Tells whoever listens that something has happened. */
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

/** Speaks at most once in a while. What comes in between is told at its end, with the latest value. */
export class ThrottledSignal<Value = void> extends Signal<Value> {
  #pause: ReturnType<typeof setTimeout> | undefined
  #waiting: {value: Value} | undefined

  constructor(private readonly milliseconds: number) {
    super()
  }

  override emit(value: Value): void {
    if (this.#pause !== undefined) {
      this.#waiting = {value}
      return
    }
    this.#pause = setTimeout(() => {
      const waiting = this.#waiting
      this.quiet()
      if (waiting) this.emit(waiting.value)
    }, this.milliseconds)
    super.emit(value)
  }

  /** Forgets what has not been told yet. */
  quiet(): void {
    clearTimeout(this.#pause)
    this.#pause = undefined
    this.#waiting = undefined
  }
}
