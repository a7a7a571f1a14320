import type axeCore from 'axe-core'
import type {Router} from '#/shell/router/Router'

interface Tour {
  /** The pages to look at. */
  readonly paths: readonly string[]
  /** Pages that need an argument, and the page whose button opens each of them. */
  readonly openers: {readonly [path: string]: string}
  /** The arguments of pages that no button opens in the sample school. */
  readonly openedWith: {readonly [path: string]: unknown}
}

type Counted = typeof globalThis & {requests?: number}

/** Runs before the program, and counts what the server has not yet answered in full. */
export function countRequests(): void {
  const counted: Counted = globalThis
  counted.requests = 0
  const fetchNow = window.fetch
  window.fetch = async (...request) => {
    counted.requests!++
    try {
      const answer = await fetchNow(...request)
      // On a busy machine its end comes well after its beginning; the stream of news has none.
      const isNews = answer.headers.get('content-type')?.startsWith('text/event-stream')
      if (!isNews) await answer.clone().arrayBuffer()
      return answer
    } finally {
      counted.requests!--
    }
  }
}

/**
 * Runs in the page: opens one page after another, and on each the sheets and menus of its buttons. Returns the
 * obstacles for people who hear the program, use the keyboard or see little.
 */
export async function findBarriers({paths, openers, openedWith}: Tour): Promise<readonly string[]> {
  const axe = (globalThis as unknown as {axe: typeof axeCore}).axe
  const options: axeCore.RunOptions = {
    resultTypes: ['violations'],
    // This rule reads neighbouring texts as one word, and then misses them in a button's name.
    rules: {'label-content-name-mismatch': {enabled: false}},
  }
  const barriers = new Set<string>()
  const router = findRouter()
  const known = new Map(Object.entries(openedWith))
  const seenLayers = new Set<string>()
  /** Names of buttons that are on many pages and leave them for good, such as "Back" and the tabs. */
  const leaving = new Set<string>()

  // Links to other programs lead nowhere here.
  window.open = () => null

  const remaining = new Set(paths)
  const searchedAgain = new Set<string>()
  for (let path = next(); path; path = next()) {
    remaining.delete(path)
    await lookAt(path)
  }
  for (const path of remaining) {
    barriers.add(
      `${path}: no button of ${openers[path]} opens it; say in e2e/waysToPages.ts how one gets there`,
    )
  }
  return [...barriers]

  function next() {
    return [...remaining].find(isOpenable) ?? nextToSearchAgain()
  }

  /** On a busy machine a page may have been left before all its buttons were tried. */
  function nextToSearchAgain() {
    const opener = [...remaining]
      .map(path => openers[path]!)
      .find(path => !searchedAgain.has(path) && isOpenable(path))
    if (opener) searchedAgain.add(opener)
    return opener
  }

  function isOpenable(path: string) {
    return known.has(path) || !(path in openers)
  }

  async function lookAt(path: string) {
    const open = async () => {
      router.go(path as never, known.get(path) as never)
      await settle()
    }
    await open()
    const page = router.current?.path
    if (page !== path) return barriers.add(`${path}: leads on to ${page}`)
    await check(path, document)

    const isSought = (other: string) => openers[other] === path && !(other in openedWith)
    for (const [look, names] of namesOfAlike(document)) {
      const outcomes = new Set<string>()
      for (const [place, name] of names.entries()) {
        if (leaving.has(name)) break
        // A row may say how old it is: then its name changes while one looks at others.
        const sameRow = () => buttons().filter(one => lookOf(one) === look)[place]
        const outcome = await press(path, () => buttons().find(one => nameOf(one) === name) ?? sameRow())
        if (router.current?.path !== path) {
          while (router.canPop) router.pop()
          if (router.current?.path === path) await settle()
          else {
            leaving.add(name)
            await open()
          }
          if (![...remaining].some(isSought)) break
        }
        if (!outcome || outcomes.has(outcome)) break
        outcomes.add(outcome)
      }
    }
  }

  /** Presses a button, and looks at the page or layer that opens. Answers with its kind, if any opened. */
  async function press(place: string, find: () => HTMLElement | undefined): Promise<string | undefined> {
    const button = find()
    if (!button) return
    const name = `${place} > ${nameOf(button)}`
    const page = router.current
    button.click()
    await settle(() => router.current !== page)
    const {current} = router
    if (current && current !== page) {
      // Of a list's rows not the first, which may be the user's own.
      if (current.path in openers && !(current.path in openedWith)) known.set(current.path, current.extra)
      return current.path
    }
    const opened = layer()
    if (!opened) return
    const isMenu = opened.role === 'menu'
    // Menus look alike whatever they offer.
    const look = isMenu ? opened.textContent! : lookOf(opened)
    if (!seenLayers.has(look)) {
      seenLayers.add(look)
      await check(name, opened)
      const entries = isMenu ? seen(opened, '[role="menuitem"]').map(nameOf) : []
      for (const entry of entries) {
        await close()
        find()?.click()
        await settle()
        await press(name, () => seen(document, '[role="menuitem"]').find(one => nameOf(one) === entry))
        if (router.current === page) continue
        while (router.current !== page && router.canPop) router.pop()
        if (router.current !== page) return
        await settle()
      }
    }
    await close()
    return look
  }

  async function check(place: string, part: Element | Document) {
    const {violations} = await axe.run(part, options)
    for (const {id, nodes} of violations) {
      for (const {html, any, all, none} of nodes) {
        const [reason] = [...any, ...all, ...none].map(({message}) => message)
        barriers.add(`${place}: ${id}: ${reason}: ${html.slice(0, 200)}`)
      }
    }
    // The bars around the page may have buttons for the same places.
    for (const names of namesOfAlike(part.querySelector('main') ?? part).values()) {
      for (const name of new Set(names.filter((one, index) => names.indexOf(one) !== index))) {
        barriers.add(`${place}: several buttons are called "${name}"; a row's \`nameOf\` tells them apart`)
      }
    }
  }

  async function close() {
    for (let step = 0; layer() && step < 5; step++) {
      const top = layer()
      document.dispatchEvent(new KeyboardEvent('keydown', {key: 'Escape', bubbles: true}))
      await until(() => layer() !== top, 500)
    }
  }

  /** The names of buttons, grouped by their look, as those of a list's rows. */
  function namesOfAlike(within: ParentNode) {
    const groups = new Map<string, string[]>()
    for (const button of buttons(within)) {
      const look = lookOf(button)
      groups.set(look, [...(groups.get(look) ?? []), nameOf(button)])
    }
    return groups
  }

  function buttons(within: ParentNode = document) {
    return seen(within, 'button:not(:disabled), [role="button"]')
  }

  function layer() {
    return seen(document, '[role="dialog"], [role="menu"]').at(-1)
  }

  function seen(within: ParentNode, selector: string) {
    return [...within.querySelectorAll<HTMLElement>(selector)].filter(
      one => one.checkVisibility({visibilityProperty: true}) && !one.closest('[aria-hidden="true"], [inert]'),
    )
  }

  function nameOf(element: Element) {
    return element.ariaLabel || element.textContent || ''
  }

  /** An element's look: all but the words, and, beside words, the pictures. */
  function lookOf(element: Element) {
    const parts = [element, ...element.querySelectorAll(element.textContent ? ':not(path)' : '*')]
    return parts.map(one => one.tagName + one.getAttribute('class') + one.getAttribute('d')).join()
  }

  /** Waits until the page has not changed for a moment, and no request is on its way. */
  async function settle(isEnough = () => false) {
    let changed = performance.now()
    const observer = new MutationObserver(() => {
      changed = performance.now()
    })
    observer.observe(document, {subtree: true, childList: true, attributes: true, characterData: true})
    const isSettled = () => {
      // The page draws an answer a little later.
      if ((globalThis as Counted).requests! > 0) changed = performance.now()
      return isEnough() || (performance.now() - changed > 40 && !isWaiting())
    }
    await until(isSettled, 20_000)
    observer.disconnect()
  }

  /** Whether a part of the program, a list or the next page is still on its way. */
  function isWaiting() {
    const signs = '[role="progressbar"]:not([aria-valuenow]), [aria-busy="true"]'
    const [page, ...others] = seen(document, 'main')
    // While the next page is being drawn, nothing on this one can be pressed.
    const isReady = page && others.length === 0 && getComputedStyle(page).pointerEvents !== 'none'
    const isBetweenPages = !layer() && !isReady
    // A part of the program that is being fetched stands there as a script.
    const isPartMissing = document.head.querySelector('script[src]:not([defer])') !== null
    return isPartMissing || isBetweenPages || seen(document, signs).length > 0
  }

  async function until(isSo: () => boolean, longest: number) {
    const end = performance.now() + longest
    do {
      await new Promise(resolve => setTimeout(resolve, 10))
      // Not between two steps of drawing a page.
      await new Promise(resolve => requestIdleCallback(resolve, {timeout: 1000}))
    } while (!isSo() && performance.now() < end)
  }

  /** The program's router, as React holds it: no address says what a page is opened with. */
  function findRouter(): Router {
    interface Fiber {
      readonly memoizedProps?: {readonly router?: Router} | null
      readonly child?: Fiber | null
      readonly sibling?: Fiber | null
    }
    const root = document.getElementById('root')!
    const [key] = Object.keys(root).filter(name => name.startsWith('__reactContainer'))
    const waiting = [(root as unknown as {[key: string]: Fiber})[key!]]
    for (let fiber = waiting.pop(); fiber; fiber = waiting.pop()) {
      if (fiber.memoizedProps?.router) return fiber.memoizedProps.router
      if (fiber.sibling) waiting.push(fiber.sibling)
      if (fiber.child) waiting.push(fiber.child)
    }
    throw new Error('The program has no router')
  }
}
