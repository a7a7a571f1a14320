import {lifecycle} from '#/platform/lifecycle'
import {leavesDoubt} from '#/session/AppException'
import {onSessionEnd} from '#/session/onSessionEnd'
import {SessionCubit} from '#/session/SessionCubit'
import {schoolNow} from '#/session/schoolNow'
import {device, type Kept, keyOf, readShelf, type Shelf} from '#/session/unsentShelf'
import {service} from '#/shell/service'
import {equalValues} from '#/state/equalValues'

/** Saves that are on their way, by the key of their text. */
const sendings = new Map<string, Promise<unknown>>()
/** The keys of the texts on open pages. */
const opened = new Set<string>()
const isIdle = ({key}: {readonly key: string}) => !opened.has(key) && !sendings.has(key)
let count = 0

export interface Waiting<Place, Content> extends Kept<Place, Content> {
  readonly key: string
}

/** In milliseconds: so long after a letter the device stores the text. */
const pause = 1000

/**
 * The texts of one feature that the school does not have yet. They are kept while they are typed, and until they are
 * sent or given up, also when the program or the session ends meanwhile. Only their writer gets them back, in the
 * school for which they were written. The windows of a browser share them, so that a text that one has sent does not
 * come back in another.
 *
 * A page about one thing, such as a class or a conversation, is `open`ed with its earlier text. One on which something
 * new is written `begin`s empty: the texts that are `waiting` are offered there, and never put in unasked.
 */
export class Unsent<Place, Content> {
  constructor(
    /** Needs a new name when the texts take another form: devices still have old ones. */
    private readonly name: string,
    /** After so many days a text is forgotten. */
    private readonly days = 30,
    private readonly shelf: Shelf = device,
  ) {}

  /** The present user's texts, the latest first. */
  list(): readonly Waiting<Place, Content>[] {
    return this.#all().filter(({content}) => content !== undefined)
  }

  /** With those of which only the lost answer is remembered. */
  #all(): readonly Waiting<Place, Content>[] {
    return readShelf(this.shelf)
      .filter(([key]) => key.startsWith(this.#prefix))
      .map(([key, kept]) => ({...(kept as Kept<Place, Content>), key}))
      .sort((one, other) => other.time - one.time)
  }

  /** Finds the earlier text for that place, also while it is still on its way. */
  open(place: Place): UnsentInput<Place, Content> {
    return this.#input(place, this.#listAt(place)[0])
  }

  /** Finds only the text with which the user goes on, or that the answer to an earlier one was lost. */
  begin(place: Place, resumedKey?: string): UnsentInput<Place, Content> {
    const kept = this.#listAt(place)
    const lost = kept.find(one => one.content === undefined && isIdle(one))
    return this.#input(place, kept.find(({key}) => key === resumedKey) ?? lost)
  }

  /** The texts for that place, or for any, that are neither open nor on their way. */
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

/** The text of one page, or its other input. */
export class UnsentInput<Place, Content> {
  /** The text from an earlier visit. */
  readonly found: Content | undefined
  /** Settles with the save of `found`, where that was still on its way. */
  readonly sending: Promise<unknown> | undefined
  #kept: Content | undefined
  #isDoubtful: boolean
  /** When the text was first sent without an answer. */
  #since: number | undefined
  /** When the text was last stored, while it should still be there. */
  #keptAt: number | undefined
  /** Reads the text since then. */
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
   * Call it with each change. `read` answers with the text to send, if any; it is called once for a burst of letters,
   * which must not wait for a device to store them.
   */
  keep(read: () => Content | undefined, title?: string): void {
    if (this.#isOver) return
    this.#read = read
    this.#title = title
    this.#timer ??= setTimeout(() => this.#write(), pause)
  }

  /** Sends the text. After a failure it is still kept, also when the page has been left meanwhile. */
  async send<Result>(save: () => Promise<Result>, isSent = (_: Result) => true): Promise<Result> {
    this.#write()
    const sent = this.shelf.get(this.key)?.content
    const wasDoubtful = this.#isDoubtful
    if (!wasDoubtful) this.#since = schoolNow()
    // `save` reads `doubtfulSince` as it begins, which must tell of earlier tries alone: this one comes afterwards.
    const sending = save()
    sendings.set(this.key, sending)
    this.#doubt(true)
    try {
      const result = await sending
      if (!isSent(result)) {
        this.#doubt(wasDoubtful)
        return result
      }
      // Letters that were typed since are still to be sent.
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

  /** From then on the school may have the text, since an answer was lost; undefined while there is no doubt. */
  get doubtfulSince(): number | undefined {
    return this.#isDoubtful ? this.#since : undefined
  }

  /** The page has gone, for whatever reason: the text is kept. */
  close(): void {
    if (this.#isOver) return
    this.#write()
    this.#end()
  }

  /** The user does not want the text any more, or it is saved. That an answer was lost is remembered. */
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

  /** Without content only the lost answer is remembered, so that the next form asks about it. */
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
      // Another window has gone on with the text, and may have sent it.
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
