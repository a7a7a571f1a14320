import type {ListPage} from '#/state/ListPage'
import {mergeDistinctByKey} from '#/state/mergeDistinctByKey'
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

interface Entry {
  readonly id: string
}

type Pages = ListPage<Entry>

/** A list that is loaded again keeps this many of its rows, so that the user's place is not lost. */
const mostKept = 300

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
  readonly #saved = new Map<keyof Data, unknown>()
  readonly #pages = new Map<keyof Data, (offset: number) => Promise<Pages>>()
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

  /**
   * Loads the beginning of a long list; `loadMore` then goes on behind it. `request` gives the items from an
   * offset on. Otherwise like `load`.
   */
  protected loadPages<Part extends keyof Data & string>(
    part: Part,
    request: (offset: number) => Promise<Data[Part] & Pages>,
    of?: unknown,
  ): Promise<void> {
    this.#pages.set(part, request)
    const loadFirst = async () => {
      const wanted = Math.min(this.#pagesOf(part).items.length, mostKept)
      let list: Pages = await request(0)
      while (list.items.length < Math.min(wanted, list.total)) {
        list = joined(list, await request(list.items.length))
      }
      return list as Data[Part]
    }
    return this.load(part, loadFirst, of)
  }

  /**
   * Fetches the next page of a list. Nothing while the list itself or another page is on its way.
   * Never rejects: `loads['<part>.more']` tells how it went.
   */
  async loadMore(part: keyof Data & string): Promise<void> {
    const more = `${part}.more`
    const {loads} = this.state
    if (loads[part] !== 'success' || loads[more] === 'loading') return
    const {turn} = this.#loads.get(part)!
    const isOvertaken = () => this.#loads.get(part)?.turn !== turn
    this.#progress('loading', more, {})
    try {
      const next = await this.#pages.get(part)!(this.#pagesOf(part).items.length)
      if (!isOvertaken()) this.#progress('success', more, {[part]: joined(this.#pagesOf(part), next)})
    } catch (error) {
      if (isOvertaken()) return
      this.#progress('failure', more, {error})
      this.fail(error)
    }
  }

  #pagesOf(part: keyof Data): Pages {
    return this.state[part] as unknown as Pages
  }

  /** Loads one part again, as it was last asked for; nothing when it never was. */
  reload(part: keyof Data & string): Promise<void> {
    return this.#loads.get(part)?.repeat() ?? Promise.resolve()
  }

  /**
   * Shows a part at once as the user wants it and saves that behind the scenes, one such change after another.
   * When one cannot be saved, those that build on it are dropped: the part is as it last was on the server, and
   * is loaded again.
   * Never rejects: the state holds the failure.
   */
  protected async showAndSave<Part extends keyof Data & string>(
    part: Part,
    value: Data[Part],
    save: () => Promise<unknown>,
  ): Promise<void> {
    const before = this.#unsaved.get(part)
    if (!before) this.#saved.set(part, this.state[part])
    this.emit({[part]: value} as unknown as Partial<Data & Progress>)
    const saved = (before ?? Promise.resolve()).then(save).then(() => this.#saved.set(part, value))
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
      this.#progress('failure', part, {error, [part]: this.#saved.get(part)})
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
    // A further page that is still on its way belongs to the list as it was.
    if (status === 'loading') delete loads[`${part}.more`]
    this.emit({...change, status, loads} as Partial<Data & Progress>)
  }
}

function joined(present: Pages, next: Pages): Pages {
  const items = mergeDistinctByKey(present.items, next.items, item => item.id)
  // A page that brings nothing new is the last one, whatever the total says.
  return {items, total: items.length > present.items.length ? next.total : items.length}
}
