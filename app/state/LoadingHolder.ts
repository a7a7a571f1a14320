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

/** What a part was last asked for. */
interface Load {
  readonly of: unknown
  readonly repeat: () => Promise<void>
}

/** The changes of a part that are shown and not yet saved. */
interface Saves {
  latest: Promise<unknown>
  /** The part as the server has it by now. */
  saved: unknown
}

/** A holder whose state is filled by requests. `Data` is what it shows; its progress comes with it. */
export abstract class LoadingHolder<Data extends object> extends StateHolder<Data & Progress> {
  readonly #empty: Data
  readonly #loads = new Map<keyof Data, Load>()
  readonly #present = new Set<string>()
  readonly #saves = new Map<keyof Data, Saves>()
  readonly #pages = new Map<keyof Data, (offset: number) => Promise<Pages>>()
  #changes = 0

  constructor(empty: Data) {
    super({...empty, ...atRest})
    this.#empty = empty
  }

  /** Whether a part is there, though it may be old by now. */
  has(part: keyof Data & string): boolean {
    return this.#present.has(part)
  }

  /**
   * Fills one part of the state. A later load of the same part overtakes an earlier one.
   * `of` names whose data it is (a section, a filter): the old data goes at once when that changes.
   * Never rejects: the state holds the failure.
   */
  protected load<Part extends keyof Data & string>(
    part: Part,
    request: () => Promise<Data[Part]>,
    of?: unknown,
  ): Promise<void> {
    const before = this.#loads.get(part)
    this.#loads.set(part, {of, repeat: () => this.load(part, request, of)})
    if (before && before.of !== of) {
      this.#present.delete(part)
      this.#saves.delete(part)
      this.#show({[part]: this.#empty[part]})
    }
    return this.#fill(part, part, async () => {
      // Half-saved, the server's answer would be neither the old nor the new.
      await this.#saves.get(part)?.latest.catch(() => {})
      return request()
    })
  }

  /** Loads one part again, as it was last asked for; nothing when it never was. */
  reload(part: keyof Data & string): Promise<void> {
    return this.#loads.get(part)?.repeat() ?? Promise.resolve()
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
    await this.#fill(part, more, async () => {
      const next = await this.#pages.get(part)!(this.#pagesOf(part).items.length)
      return joined(this.#pagesOf(part), next)
    })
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
    const saves = this.#saves.get(part) ?? {latest: Promise.resolve(), saved: this.state[part]}
    const outcome = saves.latest.then(save).then(() => {
      saves.saved = value
    })
    saves.latest = outcome
    this.#saves.set(part, saves)
    this.#show({[part]: value})
    // The answer that is on its way knows nothing of this.
    if (this.state.loads[part] === 'loading') void this.reload(part)
    /** False when somebody else's data has taken the place. */
    const end = () => this.#saves.get(part) === saves && this.#saves.delete(part)
    try {
      await outcome
      if (saves.latest === outcome) end()
    } catch (error) {
      if (saves.latest !== outcome) return
      this.#progress('failure', part, {error, ...(end() && {[part]: saves.saved})})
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
    this.#show({status: 'loading', saving: true})
    try {
      const result = await action()
      this.#show({status: 'success', saving: --this.#changes > 0})
      for (const part of stale) void this.reload(part)
      return result
    } catch (error) {
      this.#show({status: 'failure', saving: --this.#changes > 0, error})
      this.fail(error)
      throw error
    }
  }

  /** Puts an answer into its part, unless a later load has overtaken it. `name` tells in `loads` how it went. */
  async #fill(part: keyof Data & string, name: string, request: () => Promise<unknown>): Promise<void> {
    const load = this.#loads.get(part)
    const isOvertaken = () => this.#loads.get(part) !== load
    this.#progress('loading', name)
    try {
      const value = await request()
      if (isOvertaken()) return
      this.#present.add(part)
      this.#progress('success', name, {[part]: value})
    } catch (error) {
      if (isOvertaken()) return
      this.#progress('failure', name, {error})
      this.fail(error)
    }
  }

  #progress(status: Status, name: string, change: object = {}): void {
    const loads = {...this.state.loads, [name]: status}
    // A further page that is still on its way belongs to the list as it was.
    if (status === 'loading') delete loads[`${name}.more`]
    this.#show({...change, status, loads})
  }

  #show(change: object): void {
    this.emit(change as Partial<Data & Progress>)
  }

  #pagesOf(part: keyof Data): Pages {
    return this.state[part] as unknown as Pages
  }
}

function joined(present: Pages, next: Pages): Pages {
  const items = mergeDistinctByKey(present.items, next.items, item => item.id)
  // A page that brings nothing new is the last one, whatever the total says.
  return {items, total: items.length > present.items.length ? next.total : items.length}
}
