/** Elements that can take the focus. Text fields would open a phone's keyboard. */
const stops = 'button:enabled, a[href], [tabindex="0"]:not(input, textarea, [role=textbox])'

const isHidden = (element: Element) => element.closest('[aria-hidden=true], [inert]') !== null

const canBeReached = (stop: Element) =>
  stop.ariaDisabled !== 'true' && stop.getClientRects().length > 0 && !isHidden(stop)

const isStop = (element: Element): element is HTMLElement => element.matches(stops) && canBeReached(element)

/** The element itself, or the first in it. */
export const firstStop = (element: Element | null | undefined): HTMLElement | undefined =>
  element ? [element, ...element.querySelectorAll(stops)].find(isStop) : undefined

/** Which element gets the focus when another one has gone: its successor, or for a sheet its opener. */
const heirs = new WeakMap<Element, HTMLElement>()

export const setHeir = (gone: Element, heir: HTMLElement): unknown => heirs.set(gone, heir)

function heirOf(gone: Element): HTMLElement | undefined {
  for (let part: Element | null = gone; part; part = part.parentElement) {
    const heir = heirs.get(part)
    if (heir) return heir
  }
  return undefined
}

/** Gives the focus to an element, or to the one in its place by now; false when there is none. */
export function focusAt(place: HTMLElement | null | undefined, options?: FocusOptions): boolean {
  let present = place ?? undefined
  while (present && (!present.isConnected || isHidden(present))) present = heirOf(present)
  if (present) takeFocus(present, options)
  return present !== undefined
}

/** Also to an element that is disabled, as during a save: a browser would put the focus nowhere. */
function takeFocus(element: HTMLElement, options?: FocusOptions): void {
  element.removeAttribute('disabled')
  element.focus(options)
}

/** The element that had the focus last, on a page or in a sheet on top of it. */
let latest: EventTarget | null = null
addEventListener('focusin', ({target}) => (latest = target))

interface Area {
  /** The area's title: when that goes too, another page or sheet stands there. */
  readonly title: string
  /** The next element where none stands beside the gap. */
  readonly next: (gap: Element | undefined) => HTMLElement | null | undefined
}

/**
 * When the element with the focus goes, as a deleted row does, its neighbour gets the focus, and not the page's
 * beginning. A button that is disabled keeps the focus until it is left.
 */
export function keepPlace(element: HTMLElement, {title, next: others}: Area): () => void {
  let last = element.contains(document.activeElement) ? (document.activeElement as HTMLElement) : null
  const remember = ({target}: FocusEvent) => (last = target as HTMLElement)
  const observer = new MutationObserver(changes => {
    if (!last) return
    // A browser may have taken the focus from the element already.
    const hasFocus = last === latest && [last, document.body].includes(document.activeElement as HTMLElement)
    if (last.isConnected) {
      if (!hasFocus || !last.hasAttribute('disabled')) return
      return takeFocus(last, {preventScroll: true})
    }
    const gone = last
    const holds = (node: Node) => node.contains(gone)
    const gap = changes.find(({removedNodes}) => [...removedNodes].some(holds))
    const part = gap && ([...gap.removedNodes].find(holds) as Element)
    const isRow = !part?.matches?.(title) && !part?.querySelector(title)
    const beside = [gap?.nextSibling, gap?.previousSibling].map(
      neighbour => isRow && neighbour instanceof HTMLElement && neighbour.isConnected && firstStop(neighbour),
    )
    const next =
      beside.find(Boolean) || others(isRow ? (gap?.target as Element | undefined) : undefined) || null
    last = next
    if (!next) return
    setHeir(gone, next)
    if (hasFocus) next.focus({preventScroll: true})
  })
  element.addEventListener('focusin', remember)
  observer.observe(element, {childList: true, subtree: true, attributeFilter: ['disabled']})
  return () => {
    element.removeEventListener('focusin', remember)
    observer.disconnect()
  }
}
