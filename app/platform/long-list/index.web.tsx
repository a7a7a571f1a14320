import {
  Fragment,
  memo,
  type ReactNode,
  type RefObject,
  useDeferredValue,
  useEffect,
  useLayoutEffect,
  useRef,
  useState,
} from 'react'
import {View, type ViewStyle} from 'react-native'
import {useKeyboardScrolling} from '#/platform/keyboard-scrolling'
import {type DrawnRows, firstScreen, nextDrawnRows, withNewAtFoot} from '#/platform/long-list/drawnRows'
import type {LongListProps} from '#/platform/long-list/LongListProps'
import {usePullDown} from '#/platform/long-list/usePullDown'
import {barWidth, steadyGutter} from '#/platform/scroll-bar/barWidth'
import {useLatest} from '#/state/useLatest'

export function LongList<Item>({
  items,
  header,
  footer,
  empty,
  purpose,
  contentStyle,
  accent,
  waitText,
  isFromFoot = false,
  onFoot,
  onRefresh,
  onNearEnd,
  ...rows
}: LongListProps<Item>) {
  const scroller = useRef<HTMLDivElement>(null)
  const pulled = usePullDown(scroller, accent, waitText, onRefresh)
  useEffect(() => {
    scroller.current?.scrollTo(0, 0)
  }, [purpose])
  useKeyboardScrolling(scroller)
  useSteadyFoot(scroller, isFromFoot, purpose, onFoot)
  const content = [
    <Fragment key="header">{header}</Fragment>,
    items.length === 0 ? (
      <Fragment key="rows">{empty}</Fragment>
    ) : (
      <Rows key="rows" {...{items, scroller, isFromFoot}} {...rows} />
    ),
    <Fragment key="footer">{footer}</Fragment>,
    <End key="end" {...{items, scroller, isFromFoot}} onNear={onNearEnd} />,
  ]
  return (
    <div
      ref={scroller}
      style={{
        ...scrolling,
        ...(isFromFoot && fromFoot),
        // In a sheet the bar stands in the room around the list.
        ...(contentStyle.paddingHorizontal === 0 && inSheet),
        // A row that gets the focus must not lie under the button that floats over the last rows.
        scrollPaddingBottom: `min(${contentStyle.paddingBottom as number}px, 50%)`,
      }}
    >
      {pulled}
      <View
        style={[
          {minHeight: '100%', flexShrink: 0},
          // Pills that go out of sight reach into the room of the scroll bars: the list must not scroll sideways.
          {overflowX: 'clip'} as object,
          isFromFoot && {justifyContent: 'flex-end'},
          besideBars(contentStyle),
        ]}
      >
        {isFromFoot ? content.reverse() : content}
      </View>
    </div>
  )
}

const scrolling = {
  flex: '1 1 0',
  minHeight: 0,
  overflowY: 'auto',
  ...steadyGutter,
  overscrollBehaviorY: 'contain',
} as const

/** The room of the scroll bars on both sides is taken from the room around the content. */
function besideBars({paddingHorizontal, maxWidth, ...rest}: ViewStyle): ViewStyle {
  if (typeof paddingHorizontal !== 'number' || paddingHorizontal < barWidth)
    return {...rest, paddingHorizontal, maxWidth}
  return {
    ...rest,
    paddingHorizontal: paddingHorizontal - barWidth,
    maxWidth: typeof maxWidth === 'number' ? maxWidth - 2 * barWidth : maxWidth,
  }
}

const inSheet = barWidth > 0 && {scrollbarGutter: 'stable', marginInlineEnd: -barWidth}

/** The browser then counts from the foot: it opens there, and new items above move nothing. */
const fromFoot = {display: 'flex', flexDirection: 'column-reverse'} as const

/**
 * When the keyboard opens, the rows above it stay in sight, and come back down with it. By itself the browser would
 * keep the upper rows where they are, and hide the messages that somebody is about to answer.
 */
function useSteadyFoot(
  scroller: RefObject<HTMLDivElement | null>,
  isFromFoot: boolean,
  purpose: string | undefined,
  onFoot: ((isInSight: boolean) => void) | undefined,
) {
  const tellFoot = useLatest(onFoot)
  useEffect(() => {
    if (!isFromFoot) return
    const list = scroller.current!
    let {clientWidth: width, clientHeight: height, scrollTop: place} = list
    const note = () => {
      // The browser may have moved the rows already, before the list hears of its new height.
      if (list.clientHeight === height) place = list.scrollTop
      // Further up the browser keeps the rows where they are, and new items stay out of sight.
      tellFoot.current?.(list.scrollTop > -1)
    }
    const observer = new ResizeObserver(() => {
      if (list.clientWidth === width) list.scrollTop = place
      width = list.clientWidth
      height = list.clientHeight
      place = list.scrollTop
    })
    observer.observe(list)
    list.addEventListener('scroll', note, {passive: true})
    return () => {
      observer.disconnect()
      list.removeEventListener('scroll', note)
    }
  }, [scroller, isFromFoot, purpose, tellFoot])
}

interface RowsProps<Item>
  extends Pick<LongListProps<Item>, 'items' | 'keyOf' | 'row' | 'rowHeight' | 'gap' | 'shade' | 'onSight'> {
  scroller: RefObject<HTMLDivElement | null>
  isFromFoot: boolean
}

/** Draws only the rows near what can be seen, and keeps the others' room free. */
function Rows<Item>({
  items: given,
  keyOf,
  row,
  rowHeight = 72,
  gap,
  shade,
  onSight,
  scroller,
  isFromFoot,
}: RowsProps<Item>) {
  const list = useRef<HTMLDivElement>(null)
  // A letter that is typed while an answer is being drawn comes first.
  const items = useDeferredValue(given)
  const typicalAtFirst = rowHeight + gap
  const [state, setState] = useState<DrawnRows>({
    first: 0,
    end: Math.ceil(firstScreen / typicalAtFirst),
    above: 0,
    average: typicalAtFirst,
    typical: typicalAtFirst,
  })
  const [newest, setNewest] = useState(items[0])
  if (isFromFoot && items[0] && items[0] !== newest) {
    // New items push the others on; the drawn rows stay.
    const added = newest
      ? Math.max(
          0,
          items.findIndex(item => keyOf(item) === keyOf(newest)),
        )
      : 0
    setNewest(items[0])
    if (added > 0) setState(withNewAtFoot(state, added))
  }
  const end = Math.min(state.end, items.length)
  const first = Math.min(state.first, end - 1)
  const drawn = end === state.end && first === state.first ? state : {...state, first, end}
  const holdRows = useSteadyRows(scroller, state)
  const middle = items[Math.floor((first + end) / 2)]
  const see = useLatest(onSight)
  useEffect(() => {
    if (middle) see.current?.(middle)
  }, [middle, see])
  useEffect(() => {
    // Kept here: a frame may still come after the list has gone.
    const page = scroller.current!
    const rows = list.current!
    let isBusy = false
    const draw = () => {
      isBusy = false
      const {top, bottom, height} = rows.getBoundingClientRect()
      const seen = page.getBoundingClientRect()
      const measure = () => {
        const heights = Array.from(rows.children, one => one.getBoundingClientRect().height)
        return isFromFoot ? heights.reverse() : heights
      }
      const sight = isFromFoot
        ? {top: bottom - seen.bottom, bottom: bottom - seen.top}
        : {top: seen.top - top, bottom: seen.bottom - top}
      const next = nextDrawnRows(drawn, {...sight, height, measure}, items.length)
      // The browser is to keep a row in its place. If it kept the element around the rows, each row that is drawn above
      // would scroll the list up, and so ask for the next.
      const keepsRow = height > seen.height && next.first < drawn.end && next.end > drawn.first
      rows.style.overflowAnchor = next === drawn || keepsRow ? 'auto' : 'none'
      if (next === drawn) return
      // Where the row with the focus is scrolled away, the list takes it: its keys go on scrolling.
      const place = Array.from(rows.children).findIndex(one => one.contains(document.activeElement))
      const index = isFromFoot ? drawn.end - 1 - place : drawn.first + place
      if (place >= 0 && (index < next.first || index >= next.end)) page.focus({preventScroll: true})
      holdRows(page, rows)
      // Until these rows are there, scrolling asks for no others. In a transition the user would be there before them.
      isBusy = true
      // The browser may show an earlier state once more while items come in: its next rows have been asked for.
      setState(now => (now === state ? next : now))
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
  }, [scroller, state, drawn, items.length, isFromFoot, holdRows])
  const {above, typical} = drawn
  const background =
    shade && `repeating-linear-gradient(${shade} 0 ${typical - gap}px, transparent 0 ${typical}px)`
  const shown = items
    .slice(first, end)
    .map((item, index) => <Row key={keyOf(item)} {...{item, row, gap}} next={items[first + index + 1]} />)
  const missing = items.length - end
  const parts = [
    <div key="before" style={{...room, flexShrink: 0, height: above, background}} />,
    <div key="rows" ref={list} style={{flexShrink: 0}}>
      {isFromFoot ? shown.reverse() : shown}
    </div>,
    <div
      key="after"
      style={{...room, flexGrow: 1, minHeight: Math.min(missing, 12) * typical, background}}
    />,
  ]
  return (
    <div style={{display: 'flex'}}>
      {/* The element around the rows must not change itself, or the browser lets them jump when new items come in. */}
      <div style={{height: missing > 0 ? items.length * typical : 0}} />
      <div style={column}>{isFromFoot ? parts.reverse() : parts}</div>
    </div>
  )
}

/**
 * Rows are seldom as high as the room that was kept for them. The browser makes up for that while somebody scrolls, but
 * not always once they have stopped: then the row that they have begun to read would jump while more is drawn around
 * it. The returned function is to be called before rows are drawn.
 */
function useSteadyRows(
  scroller: RefObject<HTMLDivElement | null>,
  drawn: DrawnRows,
): (page: Element, rows: Element) => void {
  const place = useRef(0)
  const held = useRef<{readonly row: Element; readonly top: number}>(undefined)
  useLayoutEffect(() => {
    const page = scroller.current!
    if (!held.current?.row.isConnected || page.scrollTop !== place.current) return
    page.scrollTop += held.current.row.getBoundingClientRect().top - held.current.top
    place.current = page.scrollTop
  }, [scroller, drawn])
  return (page, rows) => {
    // Somebody who is at the list's beginning must see new items there.
    const isStill = page.scrollTop !== 0 && page.scrollTop === place.current
    place.current = page.scrollTop
    const {top} = page.getBoundingClientRect()
    const row = isStill && [...rows.children].find(one => one.getBoundingClientRect().bottom > top)
    held.current = row ? {row, top: row.getBoundingClientRect().top} : undefined
  }
}

/**
 * When rows are drawn anew, the room around them moves. If the browser kept that in its place, as it does with rows, a
 * list that is scrolled faster than it is drawn would run on by itself.
 */
const room = {overflowAnchor: 'none'} as const

const column = {flex: '1 1 0', minWidth: 0, display: 'flex', flexDirection: 'column'} as const

interface RowProps<Item> extends Pick<LongListProps<Item>, 'row' | 'gap'> {
  item: Item
  next: Item | undefined
}

/** Each step of scrolling draws the list again: rows that were there must not be drawn with it. */
const Row = memo(function Row<Item>({item, next, row, gap}: RowProps<Item>) {
  // A change in one row leaves the others as they are painted.
  const style = {
    display: 'flex',
    flexDirection: 'column',
    paddingBottom: gap,
    contain: 'layout style',
  } as const
  return <div style={style}>{row(item, next)}</div>
}) as <Item>(props: RowProps<Item>) => ReactNode

interface EndProps {
  scroller: RefObject<HTMLDivElement | null>
  isFromFoot: boolean
  items: readonly unknown[]
  onNear: (() => unknown) | undefined
}

/** Asks for more once for each page: also when the first one is too short for the window to be scrolled. */
function End({scroller, isFromFoot, items, onNear}: EndProps) {
  const mark = useRef<HTMLDivElement>(null)
  const near = useLatest(onNear)
  const isOpen = onNear !== undefined
  useEffect(() => {
    if (!isOpen) return
    // A busy browser tells at once that the end was far away before and is near now.
    const look = (entries: readonly IntersectionObserverEntry[]) =>
      entries.at(-1)!.isIntersecting && near.current?.()
    const observer = new IntersectionObserver(look, {
      root: scroller.current,
      rootMargin: isFromFoot ? '1500px 0px 0px' : '0px 0px 300px',
    })
    observer.observe(mark.current!)
    return () => observer.disconnect()
  }, [scroller, isFromFoot, items, isOpen])
  return <div ref={mark} />
}
