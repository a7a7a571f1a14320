import {type RefObject, useEffect, useLayoutEffect, useRef} from 'react'
import type {Text, View} from 'react-native'

/** Until something is touched, a page is read from its beginning, as any page of the web. */
let isTouched = false
for (const sign of ['pointerdown', 'keydown'])
  addEventListener(sign, () => (isTouched = true), {capture: true, once: true})

/** The keyboard and the screen reader begin at a new page's heading; after the way back, at what was opened. */
export function usePageFocus(page: RefObject<View | null>, isTop: boolean): void {
  const opener = useRef<HTMLElement>(null)
  // A moment later the browser has taken the focus from a page that is out of reach.
  useLayoutEffect(() => {
    if (isTop) return
    const left = page.current as unknown as HTMLElement
    const focused = document.activeElement as HTMLElement | null
    opener.current = left.contains(focused) ? focused : null
    // A tap on a text leaves a caret there. While nobody can see it, the browser looks for a better place at each frame.
    const selection = getSelection()
    if (left.contains(selection?.anchorNode ?? null)) selection!.removeAllRanges()
  }, [page, isTop])
  useEffect(() => {
    if (!isTop) return
    if (opener.current?.isConnected) opener.current.focus({preventScroll: true})
    else if (isTouched) return focusHeading(page.current as unknown as HTMLElement)
  }, [page, isTop])
  useEffect(() => (isTop ? keepPlace(page.current as unknown as HTMLElement) : undefined), [page, isTop])
}

/** A page's heading and a sheet are found by themselves. */
export const useReaderFocus = <Target extends Text | View>(_isWanted: boolean): RefObject<Target | null> =>
  useRef<Target>(null)

/** When what had the focus goes, as a deleted row does, what stood beside it is next, and not the page's beginning. */
function keepPlace(page: HTMLElement): () => void {
  let last: Element | null = null
  const remember = ({target}: FocusEvent) => (last = target as Element)
  const observer = new MutationObserver(changes => {
    if (!last || last.isConnected || document.activeElement !== document.body) return
    const gap = changes.find(({removedNodes}) => [...removedNodes].some(node => node.contains(last)))
    const beside = [gap?.nextSibling, gap?.previousSibling].map(
      neighbour => neighbour instanceof HTMLElement && neighbour.querySelector<HTMLElement>('button, a'),
    )
    const next = beside.find(Boolean) || page.querySelector<HTMLElement>('h1')
    last = null
    next?.focus({preventScroll: true})
  })
  page.addEventListener('focusin', remember)
  observer.observe(page, {childList: true, subtree: true})
  return () => {
    page.removeEventListener('focusin', remember)
    observer.disconnect()
  }
}

/** Waits for the heading, unless the page itself, a sheet or the user has chosen another place meanwhile. */
function focusHeading(page: HTMLElement): () => void {
  const before = document.activeElement
  const observer = new MutationObserver(look)
  function look() {
    const focused = document.activeElement
    const isChosen = page.contains(focused) || (focused !== before && focused !== document.body)
    const heading = page.querySelector<HTMLElement>('h1')
    if (!isChosen && (!heading || heading.closest('[aria-busy=true]'))) return
    observer.disconnect()
    if (isChosen || !heading) return
    heading.tabIndex = -1
    heading.focus({preventScroll: true})
  }
  observer.observe(page, {childList: true, subtree: true})
  look()
  return () => observer.disconnect()
}
