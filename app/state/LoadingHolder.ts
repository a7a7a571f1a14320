import {StateHolder} from '#/state/StateHolder'

export type Status = 'initial' | 'loading' | 'success' | 'failure'

/** How the work of a holder stands; part of the state of every holder that loads or changes something. */
export interface Progress {
  /** The latest load or change of any kind: overlays and error bars follow it. */
  readonly status: Status
  /** A change, not a load, is running. */
  readonly saving: boolean
  /** The most recent failure; kept through later successes. */
  readonly error: unknown
  /** How each loaded part of the state stands, by its name. */
  readonly loads: Readonly<Record<string, Status>>
}

const atRest: Progress = {status: 'initial', saving: false, error: undefined, loads: {}}

interface Load {
  readonly turn: number
  readonly of: unknown
  readonly repeat: () => Promise<void>
}

/** A holder whose state is filled by requests. `Data` is what it shows; its progress comes with it. */
export abstract class LoadingHolder<Data extends object> extends StateHolder<Data & Progress> {
  readonly #empty: Data
  readonly #loads = new Map<keyof Data, Load>()
  readonly #unsaved = new Map<keyof Data, Promise<unknown>>()
  #changes = 0

  constructor(empty: Data) {
    super({...empty, ...atRest})
    this.#empty = empty
  }

  /**
   * Fills one part of the state. A later load of the same part overtakes an earlier one.
   * `of` names whose data it is (a section, a filter): the old data goes at once when that changes.
   * Never rejects: the state holds the failure.
   */
  protected async load<Part extends keyof Data & string>(
    part: Part,
    request: () => Promise<Data[Part]>,
    of?: unknown,
  ): Promise<void> {
    const before = this.#loads.get(part)
    const turn = (before?.turn ?? 0) + 1
    this.#loads.set(part, {turn, of, repeat: () => this.load(part, request, of)})
    const isOther = before !== undefined && before.of !== of
    this.#progress('loading', part, isOther ? {[part]: this.#empty[part]} : {})
    try {
      // Half-saved, the server's answer would be neither the old nor the new.
      await this.#unsaved.get(part)?.catch(() => {})
      const value = await request()
      if (this.#loads.get(part)?.turn === turn) this.#progress('success', part, {[part]: value})
    } catch (error) {
      if (this.#loads.get(part)?.turn !== turn) return
      this.#progress('failure', part, {error})
      this.fail(error)
    }
  }

  /** Loads one part again, as it was last asked for; nothing when it never was. */
  reload(part: keyof Data & string): Promise<void> {
    return this.#loads.get(part)?.repeat() ?? Promise.resolve()
  }

  /**
   * Shows a part at once as the user wants it and saves that behind the scenes, one such change after another.
   * When one cannot be saved, those that build on it are dropped and the part is loaded again.
   * Never rejects: the state holds the failure.
   */
  protected async showAndSave<Part extends keyof Data & string>(
    part: Part,
    value: Data[Part],
    save: () => Promise<unknown>,
  ): Promise<void> {
    this.emit({[part]: value} as unknown as Partial<Data & Progress>)
    const saved = (this.#unsaved.get(part) ?? Promise.resolve()).then(save)
    this.#unsaved.set(part, saved)
    const isLatest = () => this.#unsaved.get(part) === saved
    // The answer that is on its way knows nothing of this.
    if (this.state.loads[part] === 'loading') void this.reload(part)
    try {
      await saved
      if (isLatest()) this.#unsaved.delete(part)
    } catch (error) {
      if (!isLatest()) return
      this.#unsaved.delete(part)
      this.#progress('failure', part, {error})
      this.fail(error)
      await this.reload(part)
    }
  }

  /**
   * Runs a change and answers with its own outcome, whatever else loads meanwhile.
   * The state passes through busy and then success or failure; after a success the parts that the change has
   * made `stale` are loaded again.
   */
  protected change<Result>(
    action: () => Promise<Result>,
    ...stale: readonly (keyof Data & string)[]
  ): Promise<Result> {
    const outcome = this.#runChange(action, stale)
    // A change that nobody awaits may fail: its failure is in the state.
    outcome.catch(() => {})
    return outcome
  }

  async #runChange<Result>(
    action: () => Promise<Result>,
    stale: readonly (keyof Data & string)[],
  ): Promise<Result> {
    this.#changes++
    this.emit({status: 'loading', saving: true} as Partial<Data & Progress>)
    try {
      const result = await action()
      this.#endChange({status: 'success'})
      for (const part of stale) void this.reload(part)
      return result
    } catch (error) {
      this.#endChange({status: 'failure', error})
      this.fail(error)
      throw error
    }
  }

  #endChange(outcome: Partial<Progress>): void {
    this.#changes--
    this.emit({...outcome, saving: this.#changes > 0} as Partial<Data & Progress>)
  }

  #progress(status: Status, part: string, change: object): void {
    const loads = {...this.state.loads, [part]: status}
    this.emit({...change, status, loads} as Partial<Data & Progress>)
  }
}
