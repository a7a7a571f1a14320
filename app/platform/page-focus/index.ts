import {type RefObject, useEffect, useRef} from 'react'
import {AccessibilityInfo, type HostInstance, Keyboard, type Text, type View} from 'react-native'
import {firstView} from '#/platform/firstView'

/** Browsers need it. On phones a page's title does the same by `useReaderFocus`. */
export function usePageFocus(_page: RefObject<View | null>, _isTop: boolean): void {}

/** Browsers need it. On phones a new entry comes under the finger. */
export const useLastEntry = (_count: number): RefObject<View | null> => useRef<View>(null)

/** In milliseconds: how long a page or sheet takes to come in. */
const entering = 300

const isText = ({tagName}: HostInstance) => tagName === 'RN:Paragraph'

/** Brings the screen reader to a view once that has come in: by itself it would stay where the last page was. */
export function useReaderFocus<Target extends Text | View>(isWanted: boolean): RefObject<Target | null> {
  const target = useRef<Target>(null)
  useEffect(() => {
    if (!isWanted) return
    const timer = setTimeout(() => {
      // Somebody who types already is in the right place.
      if (!target.current || Keyboard.isVisible()) return
      // An Android phone would read nothing of a view without a text.
      const [frame, text] = [target.current, firstView([target.current], isText)]
      AccessibilityInfo.sendAccessibilityEvent(text ?? frame, 'focus')
    }, entering)
    return () => clearTimeout(timer)
  }, [isWanted])
  return target
}
