import {useEffect, useRef} from 'react'
import type {DragHandleProps} from '#/platform/drag-handle/DragHandleProps'
import {useLatest} from '#/state/useLatest'

/** A shorter way is a tap by a hand that is not quite still. */
const shortestDrag = 4
/** In pixels: so near the edge of the visible part, the page begins to scroll. */
const edge = 72

export function DragHandle({label, children, ...actions}: DragHandleProps) {
  const handle = useRef<HTMLButtonElement>(null)
  const latest = useLatest(actions)
  useEffect(() => followPointer(handle.current!, latest), [])
  // The row's place is part of the name: people who move it by keys hear where it goes.
  useEffect(() => {
    if (document.activeElement === handle.current) handle.current?.scrollIntoView({block: 'nearest'})
  }, [label])
  return (
    <button
      ref={handle}
      type="button"
      aria-label={label}
      onKeyDown={event => {
        const step = {ArrowUp: -1, ArrowDown: 1}[event.key] as -1 | 1 | undefined
        if (!step || !actions.onStep) return
        event.preventDefault()
        actions.onStep(step)
      }}
      style={{
        border: 0,
        padding: 0,
        background: 'none',
        cursor: 'grab',
        touchAction: 'none',
        userSelect: 'none',
      }}
    >
      {children}
    </button>
  )
}

function followPointer(
  handle: HTMLElement,
  latest: {current: Pick<DragHandleProps, 'onDrag' | 'onDrop' | 'onPress'>},
) {
  let drag: {pointer: number; from: number; at: number; page: HTMLElement; scrolledFrom: number} | undefined
  let isDragging = false
  let frame = 0

  const distance = () => drag!.at - drag!.from + drag!.page.scrollTop - drag!.scrolledFrom
  const scrollAtEdges = () => {
    if (!drag) return
    const {top, bottom} = drag.page.getBoundingClientRect()
    const beyond = Math.min(0, drag.at - top - edge) + Math.max(0, drag.at - bottom + edge)
    if (beyond !== 0) {
      drag.page.scrollTop += beyond / 6
      latest.current.onDrag(distance())
    }
    frame = requestAnimationFrame(scrollAtEdges)
  }
  const down = (event: PointerEvent) => {
    if (event.button !== 0 || drag) return
    const page = scrollerOf(handle)
    drag = {
      pointer: event.pointerId,
      from: event.clientY,
      at: event.clientY,
      page,
      scrolledFrom: page.scrollTop,
    }
    handle.setPointerCapture(event.pointerId)
  }
  const move = (event: PointerEvent) => {
    if (event.pointerId !== drag?.pointer) return
    drag.at = event.clientY
    if (!isDragging && Math.abs(drag.at - drag.from) < shortestDrag) return
    if (!isDragging) {
      isDragging = true
      scrollAtEdges()
    }
    latest.current.onDrag(distance())
  }
  const end = (event: PointerEvent) => {
    if (event.pointerId !== drag?.pointer) return
    cancelAnimationFrame(frame)
    const pulled = event.type === 'pointerup' ? distance() : undefined
    drag = undefined
    if (!isDragging) return
    latest.current.onDrop(pulled)
    // The click that still follows is no tap.
    setTimeout(() => {
      isDragging = false
    })
  }
  const click = () => {
    if (!isDragging) latest.current.onPress()
  }
  const listeners = {pointerdown: down, pointermove: move, pointerup: end, pointercancel: end, click}
  const all = Object.entries(listeners) as [keyof typeof listeners, (event: PointerEvent) => void][]
  for (const [name, listener] of all) handle.addEventListener(name, listener)
  return () => {
    cancelAnimationFrame(frame)
    for (const [name, listener] of all) handle.removeEventListener(name, listener)
  }
}

function scrollerOf(element: HTMLElement): HTMLElement {
  let parent = element.parentElement
  while (
    parent &&
    !(parent.scrollHeight > parent.clientHeight && /auto|scroll/.test(getComputedStyle(parent).overflowY))
  ) {
    parent = parent.parentElement
  }
  return parent ?? document.documentElement
}
