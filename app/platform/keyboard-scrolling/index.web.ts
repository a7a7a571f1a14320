import {type RefObject, useEffect} from 'react'

/**
 * The keys scroll the element around the focus: where no element in it can have the focus, the scroller itself takes
 * it. Otherwise Firefox is told not to stop there.
 */
export function useKeyboardScrolling(scroller: RefObject<unknown>): void {
  useEffect(() => {
    const element = scroller.current as HTMLElement
    const look = () => {
      const tabIndex = element.querySelector('button, a, input, textarea') ? '-1' : '0'
      // Setting it again would cost a layout. Without the attribute it reads as -1 too, and Firefox stops there.
      if (element.getAttribute('tabindex') !== tabIndex) element.setAttribute('tabindex', tabIndex)
    }
    look()
    const observer = new MutationObserver(look)
    observer.observe(element, {childList: true, subtree: true})
    return () => observer.disconnect()
  }, [scroller])
}
