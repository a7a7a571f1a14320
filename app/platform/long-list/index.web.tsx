import {type ReactNode, type RefObject, useEffect, useRef, useState} from 'react'
import {View} from 'react-native'
import type {LongListProps} from '#/platform/long-list/LongListProps'
import {NearWindow} from '#/platform/long-list/NearWindow'
import {usePullDown} from '#/platform/long-list/usePullDown'

/** So many rows come and go together. */
const blockSize = 4

/**
 * Only the rows near the window are drawn; others are left out by the block, as an empty box of their height.
 * The browser itself tells when a block comes near, so that scrolling runs none of the program's code.
 */
export function LongList<Item>({
  items,
  header,
  footer,
  empty,
  contentStyle,
  accent,
  onRefresh,
  onNearEnd,
  ...rows
}: LongListProps<Item>) {
  const scroller = useRef<HTMLDivElement>(null)
  const [nearWindow] = useState(() => new NearWindow(scroller))
  const pulled = usePullDown(scroller, accent, onRefresh)
  const blocks = Math.ceil(items.length / blockSize)
  return (
    <div
      ref={scroller}
      style={{flex: '1 1 0', minHeight: 0, overflowY: 'auto', overscrollBehaviorY: 'contain'}}
    >
      {pulled}
      <View style={[{minHeight: '100%'}, contentStyle]}>
        {header}
        {items.length === 0 ? empty : null}
        <div>
          {Array.from({length: blocks}, (_, index) => (
            <Block
              // biome-ignore lint/suspicious/noArrayIndexKey: a block is its place
              key={index}
              items={items}
              first={index * blockSize}
              nearWindow={nearWindow}
              {...rows}
            />
          ))}
        </div>
        {footer}
        <End scroller={scroller} items={items} onNear={onNearEnd} />
      </View>
    </div>
  )
}

interface BlockProps<Item>
  extends Pick<LongListProps<Item>, 'items' | 'keyOf' | 'row' | 'rowHeight' | 'gap'> {
  first: number
  nearWindow: NearWindow
}

function Block<Item>({items, first, keyOf, row, rowHeight = 72, gap, nearWindow}: BlockProps<Item>) {
  const frame = useRef<HTMLDivElement>(null)
  // The first ones are there from the start: the window always begins with them.
  const [isNear, setIsNear] = useState(first < 2 * blockSize)
  const [height, setHeight] = useState(rowHeight + gap)
  const shown = items.slice(first, first + blockSize)
  const count = shown.length
  useEffect(
    () =>
      nearWindow.watch(frame.current!, (isNear, height) => {
        if (!isNear) setHeight(height / count)
        setIsNear(isNear)
      }),
    [nearWindow, count],
  )
  return (
    <div ref={frame} style={{contain: 'layout style', height: isNear ? undefined : height * count}}>
      {isNear
        ? shown.map((item, index) => (
            <div key={keyOf(item)} style={{display: 'flex', flexDirection: 'column', paddingBottom: gap}}>
              <Row item={item} index={first + index} row={row} />
            </div>
          ))
        : null}
    </div>
  )
}

interface RowProps<Item> {
  item: Item
  index: number
  row: LongListProps<Item>['row']
}

/** Keeps a row as it is while its item stays the same. */
function Row<Item>({item, index, row}: RowProps<Item>): ReactNode {
  return row(item, index)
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
