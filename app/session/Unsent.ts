import {lifecycle} from '#/platform/lifecycle'
import {leavesDoubt} from '#/session/AppException'
import {onSessionEnd} from '#/session/onSessionEnd'
import {SessionCubit} from '#/session/SessionCubit'
import {schoolNow} from '#/session/schoolNow'
import {device, type Kept, keyOf, readShelf, type Shelf} from '#/session/unsentShelf'
import {service} from '#/shell/service'
import {equalValues} from '#/state/equalValues'

/** What is on its way to the school, by its key. */
const sendings = new Map<string, Promise<unknown>>()
/** The keys of the pages that are open. */
const opened = new Set<string>()
const isIdle = ({key}: {readonly key: string}) => !opened.has(key) && !sendings.has(key)
let count = 0

export interface Waiting<Place, Content> extends Kept<Place, Content> {
  readonly key: string
}

/** So long after a letter the device writes down what was typed. */
const pause = 1000

/**
 * What people have typed in one feature and the school does not have yet. It is kept while it is typed, and until it is
 * sent or given up, also when the program or the session ends meanwhile. Only whoever typed it gets it back; and who
 * works in two schools is somebody else in each of them. The windows of a browser share it, so that what one has sent
 * does not come back in another.
 *
 * A page about one thing, such as a class or a conversation, is `open`ed and has what was typed there. One on which
 * something new is written `begin`s, and is new: what is `waiting` is offered there, and never put in unasked.
 */
export class Unsent<Place, Content> {
  constructor(
    /** Another one when what is kept takes another form: devices still have the old one. */
    private readonly name: string,
    /** After so many it is forgotten. */
    private readonly days = 30,
    private readonly shelf: Shelf = device,
  ) {}

  /** What the present user has typed, the latest first. */
  list(): readonly Waiting<Place, Content>[] {
    return this.#all().filter(({content}) => content !== undefined)
  }

  /** With those of which nothing is left but that an answer was lost. */
  #all(): readonly Waiting<Place, Content>[] {
    return readShelf(this.shelf)
      .filter(([key]) => key.startsWith(this.#prefix))
      .map(([key, kept]) => ({...(kept as Kept<Place, Content>), key}))
      .sort((one, other) => other.time - one.time)
  }

  /** Finds what was typed there before, also while it is still on its way. */
  open(place: Place): UnsentInput<Place, Content> {
    return this.#input(place, this.#listAt(place)[0])
  }

  /** Finds nothing, but for what its user goes on with, and whether the answer to one like it was lost. */
  begin(place: Place, resumedKey?: string): UnsentInput<Place, Content> {
    const kept = this.#listAt(place)
    const lost = kept.find(one => one.content === undefined && isIdle(one))
    return this.#input(place, kept.find(({key}) => key === resumedKey) ?? lost)
  }

  /** What was typed at that place, or at any, and is neither open nor on its way. */
  waiting(place?: Place): readonly Waiting<Place, Content>[] {
    const kept = place === undefined ? this.#all() : this.#listAt(place)
    return kept.filter(one => one.content !== undefined && isIdle(one))
  }

  giveUp(key: string): void {
    this.shelf.delete(key)
  }

  #listAt(place: Place): readonly Waiting<Place, Content>[] {
    const id = JSON.stringify(place)
    return this.#all().filter(kept => JSON.stringify(kept.place) === id)
  }

  #input(place: Place, found: {readonly key: string} | undefined): UnsentInput<Place, Content> {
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
  /** Settles once it is known whether the school has got what was found, where that was still on its way. */
  readonly sending: Promise<unknown> | undefined
  #kept: Content | undefined
  #isDoubtful: boolean
  /** When it was first sent without an answer. */
  #since: number | undefined
  /** When it was last written down, while it should still be there. */
  #keptAt: number | undefined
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
    this.#title = kept?.title
    this.#isDoubtful = kept?.mayHaveArrived ?? false
    this.#since = this.#keptAt = kept?.time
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
    // `save` reads `doubtfulSince` as it begins, which tells of earlier tries alone. Only then is this one in doubt.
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
        this.#keptAt = undefined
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

  /** The page has gone, for whatever reason: what was typed is kept. */
  close(): void {
    if (this.#isOver) return
    this.#write()
    this.#end()
  }

  /** Its user does not want it any more, or all of it is saved. That an answer was lost is remembered. */
  giveUp(): void {
    if (this.#isOver) return
    this.#store(undefined)
    this.#end()
  }

  /** The program may end before the answer comes. */
  #doubt(isDoubtful: boolean): void {
    this.#isDoubtful = isDoubtful
    this.#store(this.shelf.get(this.key)?.content)
  }

  /** Without content it is only remembered that an answer was lost: whoever opens the next form is asked. */
  #store(content: unknown): void {
    const {place, key, days} = this
    if (content === undefined && !this.#isDoubtful) return void this.shelf.delete(key)
    const now = schoolNow()
    this.shelf.set(key, {
      place,
      title: this.#title,
      content,
      time: this.doubtfulSince ?? now,
      end: now + days * 24 * 60 * 60 * 1000,
      mayHaveArrived: this.#isDoubtful,
    })
  }

  #write(): void {
    clearTimeout(this.#timer)
    this.#timer = undefined
    if (!this.#isDoubtful && this.#keptAt !== undefined && !this.shelf.get(this.key)) {
      // Another window has gone on with it, and may have sent it.
      this.#isDoubtful = true
      this.#since = this.#keptAt
    }
    if (!this.#read) return
    const content = this.#read()
    this.#read = undefined
    if (equalValues(content, this.#kept)) return
    this.#kept = content
    this.#keptAt = content === undefined ? undefined : schoolNow()
    if (content === undefined) this.shelf.delete(this.key)
    else this.#store(content)
  }

  #end(): void {
    this.#isOver = true
    opened.delete(this.key)
    clearTimeout(this.#timer)
    for (const release of this.#releases) release()
  }
}
