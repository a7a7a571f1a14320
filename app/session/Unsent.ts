import {lifecycle} from '#/platform/lifecycle'
import {leavesDoubt} from '#/session/AppException'
import {onSessionEnd} from '#/session/onSessionEnd'
import {removal} from '#/session/removal'
import {noteReturned} from '#/session/returned'
import {SessionCubit} from '#/session/SessionCubit'
import {fromSchoolClock, onSchoolClock} from '#/session/schoolClock'
import {schoolNow} from '#/session/schoolNow'
import {device, type Kept, keyOf, readShelf, type Shelf} from '#/session/unsentShelf'
import {service} from '#/shell/service'
import {equalValues} from '#/state/equalValues'

/** What is on its way to the school, by its key. */
const sendings = new Map<string, Promise<unknown>>()
/** The keys of the pages that are open. */
const opened = new Set<string>()
let count = 0

interface Waiting<Place, Content> extends Kept<Place, Content> {
  readonly key: string
}

interface Opening<Place, Content> {
  readonly joinsSending?: boolean
  readonly oneOfSeveral?: boolean
  choose?(waiting: readonly Waiting<Place, Content>[]): {readonly key: string} | undefined
}

/** So long after a letter the device writes down what was typed. */
const pause = 1000

/**
 * What people have typed in one feature and the school does not have yet. It is kept while it is typed, and until it is
 * sent or given up, also when the program or the session ends meanwhile. Only whoever typed it gets it back; and who
 * works in two schools is somebody else in each of them. The windows of a browser share it, so that what one has sent
 * does not come back in another.
 */
export class Unsent<Place, Content> {
  constructor(
    private readonly name: string,
    /** After so many it is forgotten; with 1 it lasts until the day ends. */
    private readonly days = 30,
    private readonly shelf: Shelf = device,
  ) {}

  /** What the present user has typed, the latest first. */
  list(): readonly Waiting<Place, Content>[] {
    return readShelf(this.shelf)
      .filter(([key]) => key.startsWith(this.#prefix))
      .map(([key, kept]) => ({...(kept as Kept<Place, Content>), key}))
      .sort((one, other) => other.time - one.time)
  }

  /**
   * For a page on which one types. It finds what was typed there before; what is still on its way only if the page
   * `joinsSending`, and shows what becomes of it. One page of several that may be open, each with a text of its own, is
   * `oneOfSeveral`: it takes nothing from the others. Where several texts may wait there, `choose` says which it is.
   */
  open(
    place: Place,
    {joinsSending = false, oneOfSeveral = false, choose = ([latest]) => latest}: Opening<Place, Content> = {},
  ): UnsentInput<Place, Content> {
    const id = JSON.stringify(place)
    const waiting = this.list().filter(
      kept =>
        JSON.stringify(kept.place) === id &&
        (joinsSending || !sendings.has(kept.key)) &&
        !(oneOfSeveral && opened.has(kept.key)),
    )
    const found = choose(waiting)
    const key = found?.key ?? `${this.#prefix}${Date.now()}-${++count}`
    return new UnsentInput(this.shelf, key, place, this.days)
  }

  get #prefix(): string {
    return keyOf(this.name, service(SessionCubit).state.user?.id)
  }
}

/** What is typed on one page. */
export class UnsentInput<Place, Content> {
  /** What was typed at this place on an earlier visit. */
  readonly found: Content | undefined
  /** What was found had been sent when the program ended, or its answer was lost. */
  readonly mayHaveArrived: boolean
  /** Settles once it is known whether the school has got what was found, where that was still on its way. */
  readonly sending: Promise<unknown> | undefined
  #kept: Content | undefined
  #isDoubtful: boolean
  /** When it was first sent without an answer. */
  #since: number | undefined
  /** What was typed since. */
  #read: (() => Content | undefined) | undefined
  #title: string | undefined
  #timer: ReturnType<typeof setTimeout> | undefined
  #isOver = false
  readonly #releases: readonly (() => void)[]

  constructor(
    private readonly shelf: Shelf,
    private readonly key: string,
    private readonly place: Place,
    private readonly days: number,
  ) {
    const kept = shelf.get(key)
    this.found = this.#kept = kept?.content as Content | undefined
    this.mayHaveArrived = this.#isDoubtful = kept?.mayHaveArrived ?? false
    this.#since = kept?.time
    if (kept) noteReturned(shelf, key)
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
    opened.add(key)
  }

  /**
   * Call it with each change. `read` says what there is to be sent, if anything; it is asked once for a burst of
   * letters, which must not wait for a device to write them down.
   */
  keep(read: () => Content | undefined, title?: string): void {
    if (this.#isOver) return
    this.#read = read
    this.#title = title
    this.#timer ??= setTimeout(() => this.#write(), pause)
  }

  /** Sends it. If that fails it is still there, also when the page has been left meanwhile. */
  async send<Result>(save: () => Promise<Result>, isSent = (_: Result) => true): Promise<Result> {
    this.#write()
    const sent = this.shelf.get(this.key)?.content
    const wasDoubtful = this.#isDoubtful
    if (!wasDoubtful) this.#since = schoolNow()
    // It first looks at `doubtfulSince`: this try is in doubt only from then on.
    const sending = save()
    sendings.set(this.key, sending)
    this.#doubt(true)
    try {
      const result = await sending
      if (!isSent(result)) {
        this.#doubt(wasDoubtful)
        return result
      }
      // What has been typed since is still to be sent.
      if (equalValues(this.shelf.get(this.key)?.content, sent)) {
        this.shelf.delete(this.key)
        this.#kept = undefined
      }
      this.#doubt(false)
      return result
    } catch (error) {
      if (!leavesDoubt(error)) this.#doubt(wasDoubtful)
      throw error
    } finally {
      if (sendings.get(this.key) === sending) sendings.delete(this.key)
    }
  }

  /** From then on the school may have it, since an answer was lost; undefined while there is no doubt. */
  get doubtfulSince(): number | undefined {
    return this.#isDoubtful ? this.#since : undefined
  }

  /** It has turned out that the school has it: what is typed from now on was never sent. */
  endDoubt(): void {
    this.#doubt(false)
  }

  /** The page is left. What was typed is given up, unless it `stays` or is on its way, or the page has failed. */
  close(stays = false): void {
    if (this.#isOver) return
    if (stays || removal.isUnasked || sendings.has(this.key)) this.#write()
    else this.shelf.delete(this.key)
    this.#end()
  }

  /** The program may end before the answer comes. */
  #doubt(isDoubtful: boolean): void {
    this.#isDoubtful = isDoubtful
    const kept = this.shelf.get(this.key)
    const time = this.doubtfulSince ?? kept?.time
    if (kept && time) this.shelf.set(this.key, {...kept, time, mayHaveArrived: isDoubtful})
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
    else {
      const {place, key, days} = this
      const times = {time: this.doubtfulSince ?? schoolNow(), end: endOf(days)}
      this.shelf.set(key, {place, title: this.#title, content, ...times, mayHaveArrived: this.#isDoubtful})
    }
  }

  #end(): void {
    this.#isOver = true
    opened.delete(this.key)
    clearTimeout(this.#timer)
    for (const release of this.#releases) release()
  }
}

/** When so many of the school's days are over, today being the first. */
function endOf(days: number): number {
  const end = onSchoolClock()
  end.setHours(0, 0, 0, 0)
  end.setDate(end.getDate() + days)
  return fromSchoolClock(end).getTime()
}
