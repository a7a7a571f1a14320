import {askBeforeClosing} from '#/platform/closing'
import {untilReleased} from '#/platform/press/press'
import {oneAtATime} from '#/state/oneAtATime'
import {type FetchPage, PageReader, type Pages} from '#/state/PageReader'
import {StateHolder} from '#/state/StateHolder'
import {forgotten, saveAfter, whileSaving} from '#/state/unsavedChanges'

export interface LoadState {
  readonly status: 'loading' | 'success' | 'failure'
  /** Why the load failed; gone when the part is loaded again. */
  readonly error?: unknown
}

/** How the work of a holder stands; part of the state of every holder that loads or changes something. */
export interface Progress<Part extends string> {
  /** A change, not a load, is running. */
  readonly saving: boolean
  /** How each part of the state stands that was ever asked for; `<part>.more` is the next page of a long list. */
  readonly loads: {readonly [Name in Part | `${Part}.more`]?: LoadState}
}

/** The last load of a part. */
interface Load {
  readonly of: unknown
  readonly request: () => Promise<unknown>
  readonly repeat: () => Promise<void>
  /** Resolves when the load has ended. */
  done?: Promise<void>
  /** Resolves when the rest of a long list has come; absent when none is under way. */
  others?: Promise<void> | undefined
}

/** A change that is shown and not yet saved. */
interface Edit {
  readonly lane: string
  readonly apply: (value: unknown) => unknown
  readonly outcome: Promise<unknown>
}

/** What the user has changed in a part since it was loaded. */
interface Edits {
  /** The part as the server has it by now. */
  saved: unknown
  open: readonly Edit[]
}

/** A change that is on its way to the server, and the parts of the state that it concerns. */
interface Underway {
  readonly holder: object
  readonly parts: readonly string[]
  readonly outcome: Promise<unknown>
}

/** The changes of all pages, also of those that have been left. */
const underway = new Set<Underway>()

type PartOf<Data> = keyof Data & string

/** The server may have made the change, though no answer came. */
const mayHaveArrived = (error: unknown) =>
  (error as {mayHaveArrived?: boolean} | undefined)?.mayHaveArrived === true

const isNotFound = (error: unknown) => (error as {isNotFound?: boolean} | undefined)?.isNotFound === true

/**
 * A holder whose state is filled by requests. `Data` is what it shows; its progress comes with it.
 * A load that fails is told in the place of its data. A change that fails is told at once, also when the page on
 * which it was made has been left.
 */
export abstract class LoadingHolder<Data extends object> extends StateHolder<Data & Progress<PartOf<Data>>> {
  readonly #empty: Data
  readonly #loads = new Map<keyof Data, Load>()
  readonly #present = new Set<string>()
  readonly #edits = new Map<keyof Data, Edits>()
  readonly #readers = new Map<keyof Data, PageReader>()
  #changes = 0

  constructor(empty: Data) {
    super({...empty, saving: false, loads: {}})
    this.#empty = empty
  }

  /** Whether a part has been loaded, though it may be old by now. */
  has(part: PartOf<Data>): boolean {
    return this.#present.has(part)
  }

  /** A part as the page shows it; undefined until it has been loaded, when the state holds only its empty form. */
  protected shown<Part extends PartOf<Data>>(part: Part): Data[Part] | undefined {
    return this.has(part) ? this.state[part] : undefined
  }

  /**
   * Like `shown`, but waits for a load that is under way: for a change that depends on all other rows, such as the
   * number of a new one.
   */
  protected async latest<Part extends PartOf<Data>>(part: Part): Promise<Data[Part] | undefined> {
    let load: Load | undefined
    while (load !== this.#loads.get(part)) {
      load = this.#loads.get(part)
      await load?.done
      await load?.others
    }
    return this.shown(part)
  }

  /** What a part was last loaded for: a class, a filter. */
  subjectOf(part: PartOf<Data>): unknown {
    return this.#loads.get(part)?.of
  }

  /** Whether the part is a list that `loadMore` can continue. */
  isPaged(part: PartOf<Data>): boolean {
    return this.#readers.has(part)
  }

  /**
   * Fills one part of the state. A later load of the same part overtakes an earlier one.
   * `of` names whose data it is (a section, a filter): the old data goes at once when that changes.
   * Never rejects: the state holds the failure.
   */
  protected load<Part extends PartOf<Data>>(
    part: Part,
    request: () => Promise<Data[Part]>,
    of?: unknown,
  ): Promise<void> {
    const before = this.#loads.get(part)
    const load: Load = {of, request, repeat: () => this.load(part, request, of)}
    this.#loads.set(part, load)
    if (before && before.of !== of) {
      this.#present.delete(part)
      this.#edits.delete(part)
      this.#show({[part]: this.#empty[part]})
    }
    this.#progress(part, {status: 'loading'})
    load.done = this.#fill(part, part, async () => {
      // Changes that are being saved come first: the answer would hold some of them and lack others.
      const {open = []} = this.#edits.get(part) ?? {}
      await Promise.allSettled(open.map(({outcome}) => outcome))
      // Several views may load the part at the same moment: the server is asked once.
      const latest = this.#loads.get(part)
      if (latest !== load) return latest?.done
      void this.#repeatAfterOthers(part, load)
      return request()
    })
    return load.done
  }

  /**
   * Loads a part again once changes of it from another page of the same kind are saved: the first answer may lack them.
   * `useReturn` does so for a page that was there before; this is for a page that is opened anew, such as that of a
   * student whose new allergy is still being saved.
   */
  async #repeatAfterOthers(part: PartOf<Data>, load: Load): Promise<void> {
    const changesPart = ({holder, parts}: Underway) =>
      holder !== this && holder.constructor === this.constructor && parts.includes(part)
    const others = [...underway].filter(changesPart).map(({outcome}) => outcome)
    if (others.length === 0) return
    await Promise.allSettled([...others, load.done])
    if (!this.isClosed && this.#loads.get(part) === load) await load.repeat()
  }

  /** Loads one part again, as it was last asked for; nothing when it never was. */
  reload(part: PartOf<Data>): Promise<void> {
    return this.#loads.get(part)?.repeat() ?? Promise.resolve()
  }

  /** A part as the server has it by now, asked for as it last was; what is shown stays as it is. */
  fetchAgain<Part extends PartOf<Data>>(part: Part): Promise<Data[Part]> {
    return this.#loads.get(part)!.request() as Promise<Data[Part]>
  }

  /**
   * For news, which may come many times a minute: the returned function loads these parts again, one load at a time,
   * and while the page is covered not before it is seen again.
   */
  reloader(...parts: readonly PartOf<Data>[]): () => void {
    return this.whenSeen(oneAtATime(() => Promise.all(parts.map(part => this.reload(part)))))
  }

  /** Which row of a long list its user looks at. */
  lookAt(part: PartOf<Data>, place: number): void {
    this.#readers.get(part)!.place = place
  }

  /**
   * Loads the beginning of a long list; `loadMore` then goes on behind it. Loading it again brings as many rows as are
   * shown, those that its user looks at first, so that nobody loses their place. Otherwise like `load`.
   */
  protected loadPages<Part extends PartOf<Data>>(
    part: Part,
    request: FetchPage<Data[Part] & Pages>,
    of?: unknown,
  ): Promise<void> {
    const reader = new PageReader(request, () => this.state[part] as Pages)
    this.#readers.set(part, reader)
    const read = async () => {
      if (!reader.isLong) return reader.read()
      const load = this.#loads.get(part)!
      const list = await reader.readInView()
      load.others = this.#loadOthers(part, load, reader)
      return list
    }
    return this.load(part, read as () => Promise<Data[Part]>, of)
  }

  /** Loads the rest of a long list, once the rows that its user looks at are there. */
  async #loadOthers(part: PartOf<Data>, load: Load, reader: PageReader): Promise<void> {
    await load.done
    const mayGoOn = () => !this.isClosed && !this.isCovered && this.#loads.get(part) === load
    if (mayGoOn()) await this.#fill(part, part, () => reader.read(mayGoOn))
    if (this.isCovered) this.reloader(part)()
    load.others = undefined
  }

  /**
   * Fetches the next page of a list, or several where little of them will be shown. Nothing while the list itself or
   * another page is on its way. Never rejects: `loads['<part>.more']` tells how it went.
   */
  loadMore(part: PartOf<Data>, isSifted = false): Promise<void> {
    const read = () => this.#readers.get(part)!.readMore(isSifted)
    return this.loadFurther(part, read as () => Promise<Data[typeof part]>)
  }

  /** Like `loadMore`, for lists without offsets: `request` answers the whole part, with the new rows in it. */
  protected async loadFurther<Part extends PartOf<Data>>(
    part: Part,
    request: () => Promise<Data[Part]>,
  ): Promise<void> {
    const more = `${part}.more` as const
    const {loads} = this.state
    // After a reload that failed, the list can still be continued.
    if (!this.has(part) || loads[part]?.status === 'loading' || loads[more]?.status === 'loading') return
    this.#progress(more, {status: 'loading'})
    await this.#fill(part, more, request)
  }

  /**
   * Shows a change of a part at once and saves it behind the scenes. When that fails, it alone is taken back.
   *
   * `apply` makes the change to the part as it is by then, once or several times: it says "this one is hidden",
   * not "turn this one over". Changes of one `lane` build on each other: they are saved one after another, and
   * what follows on a failed one goes with it. Those of different lanes, such as two rows, know nothing of each
   * other. Never rejects.
   */
  protected async showAndSave<Part extends PartOf<Data>>(
    part: Part,
    apply: (value: Data[Part]) => Data[Part],
    save: () => Promise<unknown>,
    lane = '',
  ): Promise<void> {
    const edits = this.#edits.get(part) ?? {saved: this.state[part], open: []}
    this.#edits.set(part, edits)
    const before = edits.open.findLast(edit => edit.lane === lane)
    const outcome = this.#whileSaving(before ? saveAfter(before.outcome, save) : save(), [part])
    // The change looks saved: a user who closes the window now would never hear that it was not.
    const mayClose = askBeforeClosing()
    outcome.then(mayClose, mayClose)
    const edit: Edit = {lane, apply: apply as Edit['apply'], outcome}
    edits.open = [...edits.open, edit]
    this.#show({[part]: apply(this.state[part])})
    // The answer to a load that is under way would lack this change.
    if (this.state.loads[part]?.status === 'loading' || this.#loads.get(part)?.others) void this.reload(part)

    const end = (saved: unknown) => {
      edits.saved = saved
      edits.open = edits.open.filter(other => other !== edit)
      // The part may have been loaded for another class or filter.
      if (this.#edits.get(part) !== edits) return
      this.#show({[part]: edits.open.reduce((value, {apply}) => apply(value), saved)})
      if (edits.open.length === 0) this.#edits.delete(part)
    }
    try {
      await outcome
      end(edit.apply(edits.saved))
    } catch (error) {
      end(edits.saved)
      // The change before it in its lane has failed, and its user was told.
      if (error === forgotten || error === (before && (await failureOf(before.outcome)))) return
      StateHolder.onChangeFailed(error)
      this.fail(error)
      await this.reload(part)
    }
  }

  /**
   * Runs a change and answers with its own outcome, whatever else loads meanwhile. The parts that it has made
   * `stale` are loaded again, also when it is not known whether the server has made it.
   */
  protected change<Result>(
    action: () => Promise<Result>,
    ...stale: readonly PartOf<Data>[]
  ): Promise<Result> {
    const outcome = this.#whileSaving(this.#runChange(action, stale), stale)
    // A change that nobody awaits may fail: the user has been told.
    outcome.catch(() => {})
    return outcome
  }

  /** A change that deletes something. Not found is as good: a colleague was quicker, or the request came twice. */
  protected remove(request: () => Promise<unknown>, ...stale: readonly PartOf<Data>[]): Promise<void> {
    return this.change(
      async () => {
        await request().catch(error => {
          if (!isNotFound(error)) throw error
        })
        StateHolder.onRemoved()
      },
      ...stale,
    )
  }

  #whileSaving<Result>(outcome: Promise<Result>, parts: readonly string[]): Promise<Result> {
    const change = {holder: this, parts, outcome}
    underway.add(change)
    const end = () => underway.delete(change)
    outcome.then(end, end)
    return whileSaving(outcome)
  }

  async #runChange<Result>(action: () => Promise<Result>, stale: readonly PartOf<Data>[]): Promise<Result> {
    const reloadStale = () => Promise.all(stale.map(part => this.reload(part)))
    this.#changes++
    this.#show({saving: true})
    try {
      const result = await action()
      void reloadStale()
      return result
    } catch (error) {
      StateHolder.onChangeFailed(error)
      this.fail(error)
      // The server may have made the change all the same.
      if (mayHaveArrived(error)) void reloadStale()
      // Somebody else has deleted the record that was to be changed, or one that was chosen for it.
      else if (isNotFound(error)) for (const {repeat} of this.#loads.values()) void repeat()
      throw error
    } finally {
      this.#show({saving: --this.#changes > 0})
    }
  }

  /** Puts an answer into its part, unless a later load has overtaken it. `name` tells in `loads` how it went. */
  async #fill(
    part: PartOf<Data>,
    name: PartOf<Data> | `${PartOf<Data>}.more`,
    request: () => Promise<unknown>,
  ): Promise<void> {
    const load = this.#loads.get(part)
    const isOvertaken = () => this.#loads.get(part) !== load
    try {
      // While a finger is down, rows must not move under it.
      const value = await request().finally(untilReleased)
      const latest = this.#loads.get(part)
      // While one load is on its way, news may start another: the first answer is shown until the second is here. A
      // load that waited for another one has no answer of its own.
      if (
        value !== undefined &&
        load !== latest &&
        load?.request === latest?.request &&
        name === part &&
        !this.has(part)
      ) {
        this.#present.add(part)
        this.#show({[part]: value})
      }
      if (isOvertaken()) return
      this.#present.add(part)
      this.#progress(name, {status: 'success'}, {[part]: value})
    } catch (error) {
      if (isOvertaken()) return
      this.#progress(name, {status: 'failure', error})
      this.fail(error)
    }
  }

  #progress(name: string, load: LoadState, change: object = {}): void {
    const loads: Record<string, LoadState> = {...this.state.loads, [name]: load}
    // A further page that is still on its way belongs to the list as it was.
    if (load.status === 'loading') delete loads[`${name}.more`]
    this.#show({...change, loads})
  }

  #show(change: object): void {
    this.emit(change as Partial<Data & Progress<PartOf<Data>>>)
  }
}

const failureOf = (outcome: Promise<unknown>): Promise<unknown> =>
  outcome.then(
    () => undefined,
    error => error,
  )
