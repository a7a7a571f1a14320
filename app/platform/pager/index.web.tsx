import {useEffect, useLayoutEffect, useRef} from 'react'
import type {HoldPage, PagerProps} from '#/platform/pager/PagerProps'
import {useLatest} from '#/state/useLatest'

const pageAt = (frame: HTMLElement) => Math.round(Math.abs(frame.scrollLeft) / frame.clientWidth)

const scrollToPage = (
  frame: HTMLElement,
  index: number,
  direction: PagerProps['direction'],
  behavior: ScrollBehavior,
) => frame.scrollTo({left: (direction === 'rtl' ? -1 : 1) * index * frame.clientWidth, behavior})

/** In pixels: how far a mouse must be drawn to turn the page. */
const swipe = 50

/** In a browser the style `touchAction` keeps the pages from turning. */
export const useHoldPage = (): HoldPage => () => {}

/** Pages side by side, one at a time, turned by swiping, also with a mouse or on a trackpad, or by the arrow keys. */
export function Pager({label, index, onChange, onHold, direction, autoFocus = false, pages}: PagerProps) {
  const frame = useRef<HTMLDivElement>(null)
  const isPlaced = useRef(false)
  /** The program turns the page, not the user. */
  const isTurning = useRef(false)
  const holders = useRef(new Set<string>())
  const rest = useRef<ReturnType<typeof setTimeout>>(undefined)
  useLayoutEffect(() => {
    // Somebody who turns back at once is still near the page that was left.
    if (pageAt(frame.current!) !== index || isTurning.current) {
      clearTimeout(rest.current)
      isTurning.current = isPlaced.current
      scrollToPage(frame.current!, index, direction, isPlaced.current ? 'smooth' : 'instant')
    }
    isPlaced.current = true
  }, [index, direction])
  useLayoutEffect(() => () => clearTimeout(rest.current), [])
  useEffect(() => {
    if (autoFocus) frame.current!.focus({preventScroll: true})
  }, [autoFocus])

  const hold = (by: 'finger' | 'mouse' | 'keyboard', isHeld: boolean) => {
    if (isHeld) holders.current.add(by)
    else holders.current.delete(by)
    onHold?.(holders.current.size > 0)
  }
  const tellWhenAtRest = () => {
    clearTimeout(rest.current)
    rest.current = setTimeout(() => {
      const page = pageAt(frame.current!)
      if (page === index) isTurning.current = false
      // A slow device pauses on its way, and an element that gets the focus meanwhile may stop it elsewhere.
      else if (isTurning.current) scrollToPage(frame.current!, index, direction, 'smooth')
      else onChange(page)
    }, 100)
  }
  const takeOver = () => {
    isTurning.current = false
  }
  const turn = (to: 'left' | 'right') => {
    const next = index + ((to === 'left') === (direction === 'rtl') ? 1 : -1)
    if (!pages[next]) return
    isTurning.current = true
    onChange(next)
  }
  /** Where the mouse was pressed. By itself a browser lets only fingers swipe. */
  const pressed = useRef<number>(undefined)
  const wasSwiped = useRef(false)
  const swipeTo = (x: number) => {
    const way = x - (pressed.current ?? x)
    pressed.current = undefined
    // Somebody who marks a text turns no page.
    wasSwiped.current = Math.abs(way) > swipe && !String(getSelection())
    if (wasSwiped.current) turn(way > 0 ? 'left' : 'right')
  }
  const latest = useLatest({turn, swipeTo})
  useEffect(() => {
    // The mouse may be let go beside the pages.
    const onPointerUp = ({clientX}: PointerEvent) => latest.current.swipeTo(clientX)
    document.addEventListener('pointerup', onPointerUp)
    return () => document.removeEventListener('pointerup', onPointerUp)
  }, [latest])
  useEffect(() => {
    if (!autoFocus) return
    // Wherever the focus is, but in a text field, which lets no key out.
    const onKeyDown = (event: KeyboardEvent) => {
      const to = ({ArrowLeft: 'left', ArrowRight: 'right'} as const)[event.key]
      if (!to || event.altKey || event.ctrlKey || event.metaKey || event.shiftKey) return
      event.preventDefault()
      latest.current.turn(to)
    }
    document.addEventListener('keydown', onKeyDown)
    return () => document.removeEventListener('keydown', onKeyDown)
  }, [autoFocus, latest])
  return (
    <section
      ref={frame}
      aria-label={label}
      // biome-ignore lint/a11y/noNoninteractiveTabindex: the arrow keys turn the pages of what has the focus
      tabIndex={0}
      dir={direction}
      onScroll={tellWhenAtRest}
      onWheel={takeOver}
      onKeyDown={takeOver}
      onTouchStart={() => {
        takeOver()
        hold('finger', true)
      }}
      onTouchEnd={() => hold('finger', false)}
      onTouchCancel={() => hold('finger', false)}
      onPointerEnter={({pointerType}) => pointerType === 'mouse' && hold('mouse', true)}
      onPointerLeave={() => hold('mouse', false)}
      onPointerCancel={() => {
        pressed.current = undefined
      }}
      onPointerDown={({pointerType, button, clientX}) => {
        wasSwiped.current = false
        if (pointerType === 'mouse' && button === 0) pressed.current = clientX
      }}
      // After a swipe, the button under the mouse was not meant.
      onClickCapture={event => {
        if (wasSwiped.current) event.stopPropagation()
        wasSwiped.current = false
      }}
      onFocus={({target}) => target.matches(':focus-visible') && hold('keyboard', true)}
      onBlur={() => hold('keyboard', false)}
      style={{
        flex: 1,
        minHeight: 0,
        display: 'flex',
        overflowX: 'auto',
        overflowY: 'hidden',
        scrollSnapType: 'x mandatory',
        scrollbarWidth: 'none',
        // A mouse that draws a picture aside would mark the texts around it.
        userSelect: autoFocus ? 'none' : undefined,
      }}
    >
      {pages.map((page, place) => (
        <div
          key={page.key}
          // Nobody should get into a page that is out of sight.
          inert={place !== index}
          style={{
            flex: '0 0 100%',
            // Without it, a long line that is to be cut would widen the page.
            minWidth: 0,
            display: 'flex',
            scrollSnapAlign: 'start',
            scrollSnapStop: 'always',
          }}
        >
          {page}
        </div>
      ))}
    </section>
  )
}
