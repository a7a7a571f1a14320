import {addressBar as deviceAddressBar} from '#/platform/address-bar'
import type {AnswerOf, Given, Location} from '#/shell/router/Pages'
import {StateHolder} from '#/state/StateHolder'

/** One page of the stack. What `extra` holds lives in memory alone and is gone after a reload. */
export interface Page {
  readonly key: number
  readonly path: string
  /** The path with its query. */
  readonly location: string
  readonly extra: unknown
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
  #nextKey = 0
  /** The stack that each entry of the browser's history stands for. */
  readonly #entries = new Map<number, readonly Page[]>()
  #entry = 0
  /**
   * Whether the present entry only repeats the window's first one. A browser tells of a step back from one
   * entry to another, and of the step that leaves the program it tells nobody.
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
    this.#entry = this.addressBar.entry ?? 0
    const {initial} = this.addressBar
    this.#open(pathOf(initial) === '/' ? home : initial, undefined, {isNew: false, onTop: false})
    this.own(this.addressBar.listen((location, entry) => this.#moved(location, entry)))
    this.own(this.addressBar.listenToBackButton(() => this.back()))
  }

  /** Shows a location in place of the whole stack. */
  go<To extends Location>(location: To, ...[extra]: Given<To>): void {
    this.#open(location, extra, {isNew: true, onTop: false})
  }

  /** Shows a location as if the program had been opened there: no earlier page is kept, or gone back to. */
  restart(location: string): void {
    this.#entries.clear()
    this.#show([])
    this.#open(location, undefined, {isNew: false, onTop: false})
  }

  /** Opens a page on top; resolves when it is left, with what it was left with. */
  push<To extends Location>(location: To, ...[extra]: Given<To>): Promise<AnswerOf<To> | undefined> {
    return this.follow(location, extra) as Promise<AnswerOf<To> | undefined>
  }

  /** `push` for a link that is known only now, as a notification brings it. The page judges what comes with it. */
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

  /** Leaves the top page, whatever it would say to the back button. */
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
      this.addressBar.show(rest.at(-1)!.location, this.#entry, false)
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
   * While registered, the back button calls `onBack` and does nothing else; returns how to stop. With a page's key
   * that holds while this page is on top, also when an old phone still draws what was there before.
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
    const pageName = this.#rules.pageOf(path)
    const {pages} = this.state
    const onTop = how.onTop && redirected === undefined
    const below = !onTop ? [] : how.inPlace ? pages.slice(0, -1) : pages
    const bottom = pages[0]
    const isSamePage = !onTop && bottom && this.#rules.pageOf(bottom.path) === pageName && pageName !== path
    const page = {key: isSamePage ? bottom.key : this.#nextKey++, path, location, extra}
    const stack = [...below, page]
    const isSamePlace = !onTop && this.current?.location === location
    const isNext = how.isNew && pages.length > 0 && !isSamePlace
    const isNew = isNext && !this.#isDoubled
    if (isNew) this.#entry++
    else if (this.#isDoubled && !isNext) this.#entries.set(0, stack)
    this.#isDoubled &&= !isNext
    this.#entries.set(this.#entry, stack)
    this.addressBar.show(location, this.#entry, isNew)
    this.#show(stack)
    return page
  }

  #findInterceptor(): Interceptor | undefined {
    const key = this.current?.key
    return this.#interceptors.findLast(({pageKey = key}) => pageKey === key)
  }

  #doubleFirstEntry(): void {
    const {current} = this
    if (this.#entry !== 0 || !current) return
    this.#isDoubled = true
    this.#entry = 1
    this.#entries.set(1, this.state.pages)
    this.addressBar.show(current.location, 1, true)
  }

  #moved(location: string, entry: number | undefined): void {
    if (entry === this.#entry) return
    const isBack = entry !== undefined && entry < this.#entry
    const interceptor = this.#findInterceptor()
    if (isBack && interceptor) {
      this.addressBar.move(this.#entry - entry)
      interceptor.onBack()
      return
    }
    if (this.#isDoubled && entry === 0) {
      this.#isDoubled = false
      this.#entry = 0
      this.addressBar.show(this.current!.location, 0, false)
      this.addressBar.move(-1)
      return
    }
    const stack = entry === undefined ? undefined : this.#entries.get(entry)
    if (stack && this.#rules.redirect(stack.at(-1)!.location) === undefined) {
      this.#entry = entry!
      this.addressBar.show(stack.at(-1)!.location, entry!, false)
      this.#show(stack)
    } else {
      if (entry !== undefined) this.#entry = entry
      this.#open(location, undefined, {isNew: entry === undefined, onTop: false})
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
