/** No text fields: on a phone its keyboard would come up. */
const stops = 'button:enabled, a[href], [tabindex="0"]:not(input, textarea, [role=textbox])'

const canBeReached = (stop: Element) =>
  stop.ariaDisabled !== 'true' &&
  stop.getClientRects().length > 0 &&
  !stop.closest('[aria-hidden=true], [inert]')

export const firstStop = (within: Element | null | undefined): HTMLElement | undefined =>
  [...(within?.querySelectorAll<HTMLElement>(stops) ?? [])].find(canBeReached)

/** What has taken the place of something that has gone. */
const heirs = new WeakMap<Element, HTMLElement>()

/** An element, or what stands in its place by now. */
export function presentAt(place: HTMLElement | null | undefined): HTMLElement | undefined {
  let present = place ?? undefined
  while (present && !present.isConnected) present = heirs.get(present)
  return present
}

interface Area {
  /** Where its title goes as well, something else stands there now. */
  readonly title: string
  /** What is next where nothing stands beside the gap. */
  readonly next: (gap: Element | undefined) => HTMLElement | null | undefined
}

/**
 * When what had the focus goes, as a deleted row does, what stood beside it is next, and not the page's beginning.
 * A button that is disabled keeps the focus until it is left.
 */
export function keepPlace(element: HTMLElement, {title, next: others}: Area): () => void {
  let last = element.contains(document.activeElement) ? document.activeElement : null
  const remember = ({target}: FocusEvent) => (last = target as Element)
  const observer = new MutationObserver(changes => {
    if (!last) return
    if (last.isConnected) {
      // Else the browser takes the focus from it in a moment. The toolkit knows by itself that it does nothing.
      if (last === document.activeElement) last.removeAttribute('disabled')
      return
    }
    const gone = last
    const holds = (node: Node) => node.contains(gone)
    const gap = changes.find(({removedNodes}) => [...removedNodes].some(holds))
    const part = gap && ([...gap.removedNodes].find(holds) as Element)
    const isRow = !part?.querySelector(title)
    const beside = [gap?.nextSibling, gap?.previousSibling].map(
      neighbour => isRow && neighbour instanceof HTMLElement && neighbour.isConnected && firstStop(neighbour),
    )
    const next = beside.find(Boolean) || others(gap?.target as Element | undefined) || null
    last = next
    if (!next) return
    heirs.set(gone, next)
    if (document.activeElement === document.body) next.focus({preventScroll: true})
  })
  element.addEventListener('focusin', remember)
  observer.observe(element, {childList: true, subtree: true, attributeFilter: ['disabled']})
  return () => {
    element.removeEventListener('focusin', remember)
    observer.disconnect()
  }
}
