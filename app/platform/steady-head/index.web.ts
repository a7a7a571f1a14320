import {type RefObject, useEffect} from 'react'
import type {View} from 'react-native'

const elementOf = ({current}: RefObject<View | null>) => current as unknown as HTMLElement

/** Browsers do not keep a table's head in sight by themselves where the table also scrolls sideways. */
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
