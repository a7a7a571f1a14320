import {type RefObject, useEffect} from 'react'
import type {View} from 'react-native'

const elementOf = ({current}: RefObject<View | null>) => current as unknown as HTMLElement

/** What scrolls sideways has a foot and a head of its own: the browser would not keep the head at those of the page. */
export function useSteadyHead(table: RefObject<View | null>, head: readonly RefObject<View | null>[]): void {
  useEffect(() => {
    const place = ({target}: Event) => {
      const [whole, ...parts] = [table, ...head].map(elementOf) as [HTMLElement, ...HTMLElement[]]
      const page = target as Element
      if (!page.contains(whole) || page instanceof Document) return
      const {top, height} = whole.getBoundingClientRect()
      const hidden = page.getBoundingClientRect().top - top
      for (const part of parts) {
        const shift = Math.max(0, Math.min(hidden, height - 2 * part.offsetHeight))
        part.style.transform = shift ? `translateY(${shift}px)` : ''
      }
    }
    addEventListener('scroll', place, {capture: true, passive: true})
    return () => removeEventListener('scroll', place, {capture: true})
  }, [])
}
