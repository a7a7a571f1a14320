import {lifecycle} from '#/platform/lifecycle'
import {preferences} from '#/platform/preferences'
import {onSessionEnd} from '#/session/onSessionEnd'
import {SessionCubit} from '#/session/SessionCubit'
import {service} from '#/shell/service'
import {equalValues} from '#/state/equalValues'

interface Kept<Place, Content> {
  /** What it was typed for: a class, an announcement. */
  readonly place: Place
  readonly content: Content
  /** When it was typed. */
  readonly time: number
}

/** Where it is kept: on the device, or in a `Map` where that must not be. */
interface Shelf<Item> {
  keys(): Iterable<string>
  get(key: string): Item | undefined
  set(key: string, item: Item): unknown
  delete(key: string): unknown
}

/** What is on its way to the school, by its key. */
const sendings = new Map<string, Promise<unknown>>()
let count = 0

/** So long after a letter the device writes down what was typed. */
const pause = 1000

/**
 * What people have typed in one feature and the school does not have yet. It is kept while it is typed, and until it is
 * sent or given up, also when the program or the session ends meanwhile. Only whoever typed it gets it back; and who
 * works in two schools is somebody else in each of them.
 */
export class Unsent<Place, Content> {
  readonly #shelf

  constructor(
    private readonly name: string,
    /** After so many it is forgotten; with 1 it lasts until the day ends. */
    private readonly days = 30,
    shelf: Shelf<unknown> = device,
  ) {
    this.#shelf = shelf as Shelf<Kept<Place, Content>>
  }

  /** What the present user has typed, the latest first. */
  list(): readonly (Kept<Place, Content> & {readonly key: string})[] {
    const firstDay = new Date()
    firstDay.setHours(0, 0, 0, 0)
    firstDay.setDate(firstDay.getDate() - this.days + 1)
    const all = [...this.#shelf.keys()].flatMap(key => {
      const kept = key.startsWith(`unsent.${this.name}.`) && this.#shelf.get(key)
      if (!kept) return []
      // Others may never come back for theirs.
      if (kept.time < firstDay.getTime()) this.#shelf.delete(key)
      else if (key.startsWith(this.#prefix)) return {...kept, key}
      return []
    })
    return all.sort((one, other) => other.time - one.time)
  }

  /**
   * For a page on which one types. It finds what was typed there before; what is still on its way only if the page
   * `joinsSending`, and shows what becomes of it.
   */
  open(place: Place, {joinsSending = false} = {}): UnsentInput<Place, Content> {
    const id = JSON.stringify(place)
    const found = this.list().find(
      kept => JSON.stringify(kept.place) === id && (joinsSending || !sendings.has(kept.key)),
    )
    return new UnsentInput(this.#shelf, found?.key ?? `${this.#prefix}${Date.now()}-${++count}`, place)
  }

  get #prefix(): string {
    return `unsent.${this.name}.${service(SessionCubit).state.user?.id}.`
  }
}

/** What is typed on one page. */
export class UnsentInput<Place, Content> {
  /** What was typed there before. */
  readonly found: Content | undefined
  /** Settles once it is known whether the school has got what was found, where that was still on its way. */
  readonly sending: Promise<unknown> | undefined
  #kept: Content | undefined
  /** What was typed since. */
  #read: (() => Content | undefined) | undefined
  #timer: ReturnType<typeof setTimeout> | undefined
  #isOver = false
  readonly #releases: readonly (() => void)[]

  constructor(
    private readonly shelf: Shelf<Kept<Place, Content>>,
    private readonly key: string,
    private readonly place: Place,
  ) {
    this.found = this.#kept = shelf.get(key)?.content
    this.sending = sendings.get(key)
    this.#releases = [
      // A phone may end a program that is not on its screen.
      lifecycle.listen(isInForeground => isInForeground || this.#write()),
      onSessionEnd(() => {
        this.#write()
        this.#end()
        sendings.delete(key)
      }),
    ]
  }

  /**
   * Call it with each change. `read` says what there is to be sent, if anything; it is asked once for a burst of
   * letters, which must not wait for a device to write them down.
   */
  keep(read: () => Content | undefined): void {
    if (this.#isOver) return
    this.#read = read
    this.#timer ??= setTimeout(() => this.#write(), pause)
  }

  /** Sends it. If that fails it is still there, also when the page has been left meanwhile. */
  async send<Result>(save: () => Promise<Result>, isSent = (_: Result) => true): Promise<Result> {
    this.#write()
    const sent = this.shelf.get(this.key)?.content
    const sending = save()
    sendings.set(this.key, sending)
    try {
      const result = await sending
      // What has been typed since is still to be sent.
      if (isSent(result) && equalValues(this.shelf.get(this.key)?.content, sent)) this.shelf.delete(this.key)
      return result
    } finally {
      if (sendings.get(this.key) === sending) sendings.delete(this.key)
    }
  }

  /** The page is left. What was typed is given up, unless it `stays` or is on its way. */
  close(stays = false): void {
    if (this.#isOver) return
    if (stays || sendings.has(this.key)) this.#write()
    else this.shelf.delete(this.key)
    this.#end()
  }

  #write(): void {
    clearTimeout(this.#timer)
    this.#timer = undefined
    if (!this.#read) return
    const content = this.#read()
    this.#read = undefined
    if (equalValues(content, this.#kept)) return
    this.#kept = content
    if (content === undefined) this.shelf.delete(this.key)
    else this.shelf.set(this.key, {place: this.place, content, time: Date.now()})
  }

  #end(): void {
    this.#isOver = true
    clearTimeout(this.#timer)
    for (const release of this.#releases) release()
  }
}

const device: Shelf<unknown> = {
  keys: () => preferences.keys(),
  get(key) {
    try {
      return JSON.parse(preferences.get(key) ?? 'null') ?? undefined
    } catch {
      return undefined
    }
  },
  // A device that is full keeps nothing; the page has it all the same.
  set: (key, item) => preferences.set(key, JSON.stringify(item)).catch(() => {}),
  delete: key => preferences.get(key) !== undefined && preferences.remove(key).catch(() => {}),
}
