import {addressBar as deviceAddressBar} from '#/platform/address-bar'
import type {Entry} from '#/platform/address-bar/AddressBar'
import type {AnswerOf, Given, Location} from '#/shell/router/Pages'
import {type Ids, idsIn} from '#/shell/router/readExtra'
import {StateHolder} from '#/state/StateHolder'

/** One page of the stack. */
export interface Page {
  /** Unlike that of any other page in any window, also after a reload. */
  readonly key: number
  readonly path: string
  /** The path with its query. */
  readonly location: string
  /** The page's argument, which lives in memory alone. */
  readonly extra: unknown
  /** The ids that a reload has left of `extra`. */
  readonly kept?: KeptPage
}

/** What the browser keeps of an entry. */
interface KeptEntry {
  /** When the router last began anew: pages from before, perhaps another user's, are not shown again. */
  readonly since: number
  readonly pages: readonly KeptPage[]
}

interface KeptPage {
  readonly key: number
  readonly location: string
  readonly ids?: string | Ids | undefined
}

interface RouterState {
  /** From the bottom to the one that is shown; never empty once started. */
  readonly pages: readonly Page[]
}

interface RouterRules {
  /** Where a location leads instead, or undefined to stay. Runs on every move and on `refresh`. */
  readonly redirect: (location: string) => string | undefined
  /** Paths with the same answer share one page: the tabs of a shell. */
  readonly pageOf: (path: string) => string
}

interface Interceptor {
  readonly onBack: () => void
  readonly pageKey: number | undefined
}

export const pathOf = (location: string) => location.split('?')[0]!.replace(/(.)\/$/, '$1')

/** Where the user is: a stack of pages, kept in step with the browser's address, back and forward. */
export class Router extends StateHolder<RouterState> {
  #rules: RouterRules = {redirect: () => undefined, pageOf: path => path}
  #nextKey = Date.now()
  /** The stack that each entry of the browser's history stands for. */
  readonly #entries = new Map<number, readonly Page[]>()
  #entry = 0
  #since = Date.now()
  /**
   * Whether the present entry only repeats the window's first one: a browser tells of a step back from one entry to
   * another, but not of the step that leaves the program.
   */
  #isDoubled = false
  readonly #answers = new Map<number, (result: unknown) => void>()
  readonly #interceptors: Interceptor[] = []

  constructor(private readonly addressBar = deviceAddressBar) {
    super({pages: []})
  }

  get current(): Page | undefined {
    return this.state.pages.at(-1)
  }

  get canPop(): boolean {
    return this.state.pages.length > 1
  }

  /** Shows the first page; `home` when nothing was asked for at launch. */
  start(rules: RouterRules, home: string): void {
    this.#rules = rules
    const {initial, entry} = this.addressBar
    this.#entry = entry?.number ?? 0
    this.#since = (entry?.content as KeptEntry | undefined)?.since ?? this.#since
    this.#reopen(pathOf(initial) === '/' ? home : initial, entry)
    this.own(
      this.addressBar.listen((location, entry) =>
        entry ? this.#moved(location, entry) : this.#followFromOutside(location),
      ),
    )
    this.own(this.addressBar.listenToBackButton(() => this.back()))
  }

  /** Shows a location in place of the whole stack. */
  go<To extends Location>(location: To, ...[extra]: Given<To>): void {
    this.#open(location, extra, {isNew: true, onTop: false})
  }

  /** Shows a location as if the program had been opened there: no earlier page is kept, or gone back to. */
  restart(location: string): void {
    this.#entries.clear()
    this.#since = Date.now()
    this.#show([])
    this.#open(location, undefined, {isNew: false, onTop: false})
  }

  /** Opens a page on top; resolves when it is left, with what it was left with. */
  push<To extends Location>(location: To, ...[extra]: Given<To>): Promise<AnswerOf<To> | undefined> {
    return this.follow(location, extra) as Promise<AnswerOf<To> | undefined>
  }

  /** `push` for a link that is known only now, as a notification brings it. The page itself reads `extra`. */
  follow(location: string, extra?: unknown): Promise<unknown> {
    return new Promise(resolve => {
      const page = this.#open(location, extra, {isNew: true, onTop: true})
      this.#answers.set(page.key, resolve)
    })
  }

  /** Shows a location in place of the top page. */
  replace<To extends Location>(location: To, ...[extra]: Given<To>): void {
    this.#open(location, extra, {isNew: false, onTop: this.canPop, inPlace: true})
  }

  /** Leaves the top page without asking about unsaved input. */
  pop(result?: unknown): void {
    const {pages} = this.state
    const top = pages.at(-1)
    if (!top || pages.length < 2) return
    const answer = this.#answers.get(top.key)
    this.#answers.delete(top.key)
    const rest = pages.slice(0, -1)
    const before = this.#entries.get(this.#entry - 1)
    if (before?.at(-1)?.key === rest.at(-1)!.key) {
      this.#entry--
      this.addressBar.move(-1)
    } else {
      this.#entries.set(this.#entry, rest)
      this.#tellBrowser()
    }
    this.#show(rest)
    answer?.(result)
  }

  /** What the back button does. False when there is nothing to go back to. */
  back(): boolean {
    const interceptor = this.#findInterceptor()
    if (interceptor) interceptor.onBack()
    else if (this.canPop) this.pop()
    else return false
    return true
  }

  /**
   * While registered, the back button calls `onBack` and does nothing else; returns how to stop. With a page's key this
   * holds while that page is on top, also when an old phone still draws the page before.
   */
  interceptBack(onBack: () => void, pageKey?: number): () => void {
    const interceptor = {onBack, pageKey}
    this.#interceptors.push(interceptor)
    if (this.#findInterceptor() === interceptor) this.#doubleFirstEntry()
    return () => {
      const index = this.#interceptors.indexOf(interceptor)
      if (index >= 0) this.#interceptors.splice(index, 1)
    }
  }

  /** Asks the redirect again for the page that is shown. */
  refresh(): void {
    const {current} = this
    const target = current && this.#rules.redirect(current.location)
    if (target !== undefined) this.#open(target, undefined, {isNew: false, onTop: false})
  }

  #open(asked: string, extra: unknown, how: {isNew: boolean; onTop: boolean; inPlace?: boolean}): Page {
    const redirected = this.#rules.redirect(asked)
    const location = redirected ?? asked
    const path = pathOf(location)
    const {pages} = this.state
    const onTop = how.onTop && redirected === undefined
    const below = !onTop ? [] : how.inPlace ? pages.slice(0, -1) : pages
    const page = {key: this.#keyFor(path, !onTop), path, location, extra}
    const stack = [...below, page]
    const isSamePlace = !onTop && this.current?.location === location
    const isNext = how.isNew && pages.length > 0 && !isSamePlace
    const isNew = isNext && !this.#isDoubled
    if (isNew) this.#entry++
    else if (this.#isDoubled && !isNext) this.#entries.set(0, stack)
    this.#isDoubled &&= !isNext
    this.#entries.set(this.#entry, stack)
    this.#tellBrowser(isNew)
    this.#show(stack)
    return page
  }

  /** The tabs of a home, which are at the bottom, stay one page. */
  #keyFor(path: string, isBottom: boolean, kept?: number): number {
    const [bottom] = this.state.pages
    const name = this.#rules.pageOf(path)
    const isSamePage = isBottom && bottom && name !== path && this.#rules.pageOf(bottom.path) === name
    return isSamePage ? bottom.key : (kept ?? this.#nextKey++)
  }

  /** Shows again the page of an entry from an earlier run, with the pages below, each one step back. */
  #reopen(location: string, entry: Entry | undefined): void {
    const {since, pages: kept = []} = (entry?.content ?? {}) as Partial<KeptEntry>
    const isKept = since === this.#since && kept.at(-1)?.location === location
    if (!isKept || kept.some(page => this.#rules.redirect(page.location) !== undefined)) {
      this.#open(location, undefined, {isNew: false, onTop: false})
      return
    }
    const stack = kept.map((page, index): Page => {
      const path = pathOf(page.location)
      return {
        key: this.#keyFor(path, index === 0, page.key),
        path,
        location: page.location,
        extra: undefined,
        kept: page,
      }
    })
    for (const index of stack.keys()) {
      this.#entries.set(this.#entry - index, stack.slice(0, stack.length - index))
    }
    this.#show(stack)
  }

  #tellBrowser(isNew = false): void {
    const stack = this.#entries.get(this.#entry)!
    const pages = stack.map(({key, location, extra, kept}) => ({
      key,
      location,
      ids: kept ? kept.ids : idsIn(extra),
    }))
    const content: KeptEntry = {since: this.#since, pages}
    this.addressBar.show(stack.at(-1)!.location, {number: this.#entry, content}, isNew)
  }

  #findInterceptor(): Interceptor | undefined {
    const key = this.current?.key
    return this.#interceptors.findLast(({pageKey = key}) => pageKey === key)
  }

  #doubleFirstEntry(): void {
    if (this.#entry !== 0 || !this.current) return
    this.#isDoubled = true
    this.#entry = 1
    this.#entries.set(1, this.state.pages)
    this.#tellBrowser(true)
  }

  /**
   * Any message or program can open a link: its page comes on top, and what is typed below stays. A link to no page, or
   * to one that this user may not see, only brings the program to the front.
   */
  #followFromOutside(location: string): void {
    // A browser makes an entry of its own for a "#…" behind the address.
    if (location === this.current?.location) this.addressBar.move(-1)
    else if (pathOf(location) !== '/' && this.#rules.redirect(location) === undefined)
      void this.follow(location)
  }

  #moved(location: string, to: Entry): void {
    const entry = to.number
    if (entry === this.#entry) return
    const isBack = entry < this.#entry
    const interceptor = this.#findInterceptor()
    if (isBack && interceptor) {
      this.addressBar.move(this.#entry - entry)
      interceptor.onBack()
      return
    }
    if (this.#isDoubled && entry === 0) {
      this.#isDoubled = false
      this.#entry = 0
      this.#tellBrowser()
      this.addressBar.move(-1)
      return
    }
    const stack = this.#entries.get(entry)
    if (stack && this.#rules.redirect(stack.at(-1)!.location) === undefined) {
      this.#entry = entry
      this.#tellBrowser()
      this.#show(stack)
    } else {
      this.#entry = entry
      this.#reopen(location, to)
    }
  }

  #show(pages: readonly Page[]): void {
    const gone = this.state.pages.filter(page => !pages.some(other => other.key === page.key))
    this.emit({pages})
    for (const {key} of gone) {
      this.#answers.get(key)?.(undefined)
      this.#answers.delete(key)
    }
  }
}
