import {type ReactNode, useEffect, useRef, useState} from 'react'
import {ScrollView, useWindowDimensions, View} from 'react-native'
import {panelColumn, ResizableBottomPanel} from '#/components/map/ResizableBottomPanel'
import {useCoveredFoot, useIsTextLarge} from '#/components/screenSize'
import {ShieldOnChange} from '#/features/bus-trip/ShieldOnChange'
import type {TripFocus} from '#/features/bus-trip/TripFocus'
import {untilReleased} from '#/platform/press/press'
import {steadyBar} from '#/platform/scroll-bar'
import {stacked} from '#/shell/theme/layouts'
import {space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'

interface TripStageProps {
  focus: TripFocus
  map: ReactNode
  /** Stands over the map. */
  head: ReactNode
  /** Above the students, and always in view. */
  header: ReactNode
  /** Each row in a `StageRow`. */
  children: ReactNode
  /** Shares of the height between which the students' panel can be drawn. */
  lowest?: number
  highest?: number
}

interface Place {
  readonly top: number
  readonly bottom: number
}

const lowWindow = 700
/** Around the students, and within a student's card. */
const padding = 12

/**
 * A trip as its driver sees it: the map, the next step over it, and the students in a panel that can be drawn up. On a
 * phone or small tablet that lies in its holder, where hardly anybody has room under the map, they stand beside it.
 */
export function TripStage({
  focus,
  map,
  head,
  header,
  children,
  lowest = 0.16,
  highest = 0.85,
}: TripStageProps) {
  const colors = useColors()
  const foot = useCoveredFoot()
  const isLarge = useIsTextLarge()
  const window = useWindowDimensions()
  const isBeside = window.width > window.height && window.height < lowWindow
  const list = useRef<ScrollView>(null)
  const content = useRef<View>(null)
  const height = useRef(0)
  const scrolled = useRef(0)
  /** How far the list was scrolled when it last led to a student. */
  const led = useRef(0)
  const [length, setLength] = useState(0)
  const [moves, setMoves] = useState(0)
  useEffect(() => {
    focus.drawn.isBeside = isBeside
  }, [focus, isBeside])
  const placeOf = (id: string | undefined): Promise<Place | undefined> =>
    new Promise(resolve => {
      const row = id && focus.rows.get(id)
      if (!row || !content.current) return resolve(undefined)
      const take = (_: number, top: number, __: number, length: number) =>
        resolve({top, bottom: top + length})
      row.measureLayout(content.current, take, () => resolve(undefined))
    })
  const reveal = async (id: string) => {
    const row = await placeOf(id)
    if (row) list.current?.scrollTo({y: Math.max(0, row.top - height.current / 10), animated: true})
  }
  const moveOn = async ({last, next}: {last: string | undefined; next: string}) => {
    // The list does not move under a finger.
    await untilReleased()
    if (focus.isHeld) return
    const [before, row] = await Promise.all([last, next].map(placeOf))
    const start = scrolled.current
    const isInSight = ({top, bottom}: Place) => bottom >= start && top <= start + height.current
    // Rows above change their height as their answers come, and may take both out of sight.
    const hasScrolled = Math.abs(start - led.current) > 1
    // A driver who has scrolled away from both looks for somebody else.
    if (!row || (before && hasScrolled && ![before, row].some(isInSight))) return
    led.current = start
    /** The list has to be scrolled at least so far to show the row's buttons. */
    const least = row.bottom + 4 - height.current
    if (row.top + padding >= start && least <= start) return
    led.current = Math.max(least, Math.min(row.top, start))
    list.current?.scrollTo({y: led.current, animated: true})
    setMoves(count => count + 1)
  }
  // The panel may have to grow first.
  useEffect(() => focus.reveal.listen(id => requestAnimationFrame(() => void reveal(id))), [focus])
  useEffect(() => focus.moveOn.listen(way => requestAnimationFrame(() => void moveOn(way))), [focus])
  return (
    <View
      onLayout={({nativeEvent}) => {
        focus.drawn.height = nativeEvent.layout.height
      }}
      style={{
        flex: 1,
        marginBottom: foot,
        alignSelf: 'center',
        width: '100%',
        maxWidth: isBeside ? undefined : 720,
        overflow: 'hidden',
        backgroundColor: colors.page,
      }}
    >
      <View style={{flex: 1, marginEnd: isBeside ? '50%' : 0}}>{map}</View>
      <View
        onLayout={({nativeEvent: {layout}}) => {
          focus.drawn.head = layout.y + layout.height
        }}
        style={{
          position: 'absolute',
          top: 12,
          start: 12,
          end: isBeside ? '50%' : 12,
          marginEnd: isBeside ? space.medium : 0,
          // Where large letters make the head too long, the panel covers the bus's speed, and not the next student.
          flexDirection: isLarge ? 'column-reverse' : 'column',
          gap: space.small,
          pointerEvents: 'box-none',
        }}
      >
        {head}
      </View>
      <ResizableBottomPanel
        height={focus.panel}
        lowest={lowest}
        highest={highest}
        isBeside={isBeside}
        header={header}
      >
        <ScrollView
          ref={list}
          onLayout={({nativeEvent}) => {
            height.current = nativeEvent.layout.height
          }}
          onScroll={({nativeEvent}) => {
            scrolled.current = nativeEvent.contentOffset.y
          }}
          scrollEventThrottle={16}
          style={steadyBar}
          tabIndex={-1}
          contentContainerStyle={{...panelColumn, padding, paddingBottom: space.larger}}
        >
          <View
            ref={content}
            onLayout={({nativeEvent}) => setLength(Math.round(nativeEvent.layout.height))}
            style={stacked.small}
          >
            {children}
            {/* When rows have shrunk or moved on, another student's buttons are under the finger. */}
            {length > 0 ? <ShieldOnChange content={`${length} ${moves}`} /> : null}
          </View>
        </ScrollView>
      </ResizableBottomPanel>
    </View>
  )
}

interface StageRowProps {
  focus: TripFocus
  studentUserId: string
  children: ReactNode
}

/** A student's row, which can be found from the map. */
export const StageRow = ({focus, studentUserId, children}: StageRowProps) => (
  <View
    ref={row => {
      if (row) focus.rows.set(studentUserId, row)
      return () => void focus.rows.delete(studentUserId)
    }}
  >
    {children}
  </View>
)
