import {type RefObject, useEffect, useLayoutEffect, useRef} from 'react'
import type {Text, View} from 'react-native'
import {firstStop, focusAt, keepPlace} from '#/platform/page-focus/keepPlace'

/** Until a key or the screen is touched, the page is read from its beginning, as any page of the web. */
let isTouched = false
for (const sign of ['pointerdown', 'keydown'])
  addEventListener(sign, () => (isTouched = true), {capture: true, once: true})

/** The focus begins at a new page's heading; after the way back, at the button that opened the other page. */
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
    if (!focusAt(opener.current, {preventScroll: true}) && isTouched)
      return focusHeading(page.current as unknown as HTMLElement)
  }, [page, isTop])
  useEffect(() => {
    if (!isTop) return
    const element = page.current as unknown as HTMLElement
    return keepPlace(element, {
      title: 'h1, main',
      next: gap => firstStop(gap) ?? firstStop(gap?.nextElementSibling) ?? headingOf(element),
    })
  }, [page, isTop])
}

/** A screen reader finds a page's heading and a sheet by itself. */
export const useReaderFocus = <Target extends Text | View>(_isWanted: boolean): RefObject<Target | null> =>
  useRef<Target>(null)

/** For the last of several entries: it takes the focus when one more has been added. */
export function useLastEntry(count: number): RefObject<View | null> {
  const entry = useRef<View>(null)
  const known = useRef(count)
  useEffect(() => {
    if (count > known.current) firstStop(entry.current as unknown as HTMLElement)?.focus()
    known.current = count
  }, [count])
  return entry
}

/** The page's heading, which can take the focus from now on. */
function headingOf(page: HTMLElement): HTMLElement | null {
  const heading = page.querySelector<HTMLElement>('h1')
  if (heading) heading.tabIndex = -1
  return heading
}

/** Waits for the heading, unless the page itself, a sheet or the user has chosen another place meanwhile. */
function focusHeading(page: HTMLElement): () => void {
  const before = document.activeElement
  const observer = new MutationObserver(look)
  function look() {
    const focused = document.activeElement
    const isChosen = page.contains(focused) || (focused !== before && focused !== document.body)
    const heading = headingOf(page)
    if (!isChosen && (!heading || heading.closest('[aria-busy=true]'))) return
    observer.disconnect()
    if (isChosen || !heading) return
    heading.focus({preventScroll: true})
  }
  observer.observe(page, {childList: true, subtree: true})
  look()
  return () => observer.disconnect()
}
