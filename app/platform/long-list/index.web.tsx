import {type RefObject, startTransition, useDeferredValue, useEffect, useRef, useState} from 'react'
import {View} from 'react-native'
import {type DrawnRows, nextDrawnRows} from '#/platform/long-list/drawnRows'
import type {LongListProps} from '#/platform/long-list/LongListProps'
import {usePullDown} from '#/platform/long-list/usePullDown'

export function LongList<Item>({
  items,
  header,
  footer,
  empty,
  search,
  contentStyle,
  accent,
  waitText,
  onRefresh,
  onNearEnd,
  ...rows
}: LongListProps<Item>) {
  const scroller = useRef<HTMLDivElement>(null)
  const pulled = usePullDown(scroller, accent, waitText, onRefresh)
  useEffect(() => {
    scroller.current?.scrollTo(0, 0)
  }, [search])
  useKeyboardScrolling(scroller)
  return (
    <div
      ref={scroller}
      style={{flex: '1 1 0', minHeight: 0, overflowY: 'auto', overscrollBehaviorY: 'contain'}}
    >
      {pulled}
      <View style={[{minHeight: '100%'}, contentStyle]}>
        {header}
        {items.length === 0 ? empty : <Rows items={items} scroller={scroller} {...rows} />}
        {footer}
        <End scroller={scroller} items={items} onNear={onNearEnd} />
      </View>
    </div>
  )
}

/** The keys scroll what is around the focus: where nothing in the list can have it, the list itself takes it. */
function useKeyboardScrolling(scroller: RefObject<HTMLDivElement | null>) {
  useEffect(() => {
    const list = scroller.current!
    const look = () => {
      if (list.querySelector('button, a, input, textarea')) list.removeAttribute('tabindex')
      else list.tabIndex = 0
    }
    look()
    const observer = new MutationObserver(look)
    observer.observe(list, {childList: true, subtree: true})
    return () => observer.disconnect()
  }, [scroller])
}

interface RowsProps<Item>
  extends Pick<LongListProps<Item>, 'items' | 'keyOf' | 'row' | 'rowHeight' | 'gap' | 'shade'> {
  scroller: RefObject<HTMLDivElement | null>
}

/** Draws only the rows near what can be seen, and keeps the others' room free. */
function Rows<Item>({items: given, keyOf, row, rowHeight = 72, gap, shade, scroller}: RowsProps<Item>) {
  const list = useRef<HTMLDivElement>(null)
  // A letter that is typed while an answer is being drawn comes first.
  const items = useDeferredValue(given)
  const [state, setState] = useState<DrawnRows>({first: 0, end: 12, above: 0, average: rowHeight + gap})
  const end = Math.min(state.end, items.length)
  const first = Math.min(state.first, end - 1)
  const drawn = end === state.end && first === state.first ? state : {...state, first, end}
  useEffect(() => {
    // Held here: a frame may still come after the list has gone.
    const page = scroller.current!
    const rows = list.current!
    let isBusy = false
    const draw = () => {
      isBusy = false
      const heights = Array.from(rows.children, one => one.getBoundingClientRect().height)
      const start = rows.getBoundingClientRect().top - drawn.above
      const seen = page.getBoundingClientRect()
      const sight = {top: seen.top - start, bottom: seen.bottom - start, heights}
      const next = nextDrawnRows(drawn, sight, items.length)
      if (next === drawn) return
      // Until these are there, scrolling asks for no others: they would only begin anew.
      isBusy = true
      startTransition(() => setState(next))
    }
    let frame = 0
    const look = () => {
      if (isBusy) return
      isBusy = true
      frame = requestAnimationFrame(draw)
    }
    const resized = new ResizeObserver(look)
    resized.observe(page)
    resized.observe(rows)
    page.addEventListener('scroll', look, {passive: true})
    return () => {
      cancelAnimationFrame(frame)
      resized.disconnect()
      page.removeEventListener('scroll', look)
    }
  }, [scroller, drawn, items.length])
  const {above, average} = drawn
  const background =
    shade && `repeating-linear-gradient(${shade} 0 ${average - gap}px, transparent 0 ${average}px)`
  return (
    <div>
      <div style={{height: above, background}} />
      <div ref={list}>
        {items.slice(first, end).map((item, index) => (
          <Row key={keyOf(item)} item={item} index={first + index} row={row} gap={gap} />
        ))}
      </div>
      <div style={{height: (items.length - end) * average, background}} />
    </div>
  )
}

interface RowProps<Item> extends Pick<LongListProps<Item>, 'row' | 'gap'> {
  item: Item
  index: number
}

function Row<Item>({item, index, row, gap}: RowProps<Item>) {
  return <div style={{display: 'flex', flexDirection: 'column', paddingBottom: gap}}>{row(item, index)}</div>
}

interface EndProps {
  scroller: RefObject<HTMLDivElement | null>
  items: readonly unknown[]
  onNear: (() => unknown) | undefined
}

/** Asks for more once for each page: also when a first page is too short for the window to be scrolled. */
function End({scroller, items, onNear}: EndProps) {
  const mark = useRef<HTMLDivElement>(null)
  const near = useRef(onNear)
  useEffect(() => {
    near.current = onNear
  })
  const isOpen = onNear !== undefined
  useEffect(() => {
    if (!isOpen) return
    const observer = new IntersectionObserver(([entry]) => entry!.isIntersecting && near.current?.(), {
      root: scroller.current,
      rootMargin: '0px 0px 300px',
    })
    observer.observe(mark.current!)
    return () => observer.disconnect()
  }, [scroller, items, isOpen])
  return <div ref={mark} />
}
