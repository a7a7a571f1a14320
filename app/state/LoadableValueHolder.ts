import {StateHolder} from '#/state/StateHolder'

interface LoadableValueState<Value> {
  /** The last loaded value; a failed reload keeps it. */
  readonly value: Value | undefined
  readonly isLoading: boolean
  readonly error: unknown
}

/** The holder of one value, which `reload` loads. */
export abstract class LoadableValueHolder<Value> extends StateHolder<LoadableValueState<Value>> {
  protected override readonly comparesByValue = true
  #turn = 0

  constructor() {
    super({value: undefined, isLoading: true, error: undefined})
  }

  protected abstract load(): Promise<Value>

  forget(): void {
    this.#turn++
    this.emit({value: undefined, isLoading: true, error: undefined})
  }

  /** Never rejects; an answer that a later reload has overtaken is dropped. */
  async reload(): Promise<void> {
    const turn = ++this.#turn
    this.emit({isLoading: true, error: undefined})
    try {
      const value = await this.load()
      if (turn === this.#turn) this.emit({value, isLoading: false})
    } catch (error) {
      if (turn !== this.#turn) return
      this.emit({isLoading: false, error})
      this.fail(error)
    }
  }
}
