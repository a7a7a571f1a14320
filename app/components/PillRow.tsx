import {createContext, type ReactNode, type RefObject, useContext, useEffect, useRef, useState} from 'react'
import {ScrollView, View} from 'react-native'
import {CardGround} from '#/components/CardGround'
import {sheetInset, usePageInset, useScreenSize} from '#/components/screenSize'
import {scrollToItem} from '#/platform/row-scroll'
import {sidewaysBar} from '#/platform/scroll-bar'
import {useTexts} from '#/shell/texts/useTexts'
import {columns, wrapped} from '#/shell/theme/layouts'

const ShowInRow = createContext<((pill: View) => void) | undefined>(undefined)

interface PillRowProps {
  /** How far it is to the edge where pills go out of sight: that of the page or sheet unless told otherwise. */
  inset?: number
  children: ReactNode
}

/**
 * Pills beside one another. Where there is no room for all, they scroll, and the chosen one is in sight. In a wide
 * window, where the page ends far from the edge and a mouse does not swipe, they take more lines.
 */
export function PillRow(props: PillRowProps) {
  const isOnPage = useContext(CardGround) === 0
  const pageInset = usePageInset()
  const isWide = useScreenSize() === 'desktop'
  const {inset = isOnPage ? pageInset : sheetInset, children} = props
  if (isWide && isOnPage && props.inset === undefined) return <View style={wrapped.small}>{children}</View>
  return <ScrollingRow inset={inset}>{children}</ScrollingRow>
}

function ScrollingRow({inset, children}: Required<PillRowProps>) {
  const {direction} = useTexts()
  const latest = useRef(direction)
  latest.current = direction
  const row = useRef<ScrollView>(null)
  const content = useRef<View>(null)
  const chosen = useRef<View>(null)
  const [show] = useState(() => (pill: View | null) => {
    chosen.current = pill
    if (row.current && content.current && pill)
      scrollToItem(row.current, content.current, pill, latest.current)
  })
  return (
    <ScrollView
      ref={row}
      // Firefox stops at every scrolling element, and here each pill is a stop.
      tabIndex={-1}
      horizontal
      {...sidewaysBar}
      keyboardShouldPersistTaps="handled"
      // Pills may grow once their font is there.
      onContentSizeChange={() => show(chosen.current)}
      style={{flexGrow: 0, marginHorizontal: -inset}}
    >
      <View ref={content} style={[columns.small, {paddingHorizontal: inset}]}>
        <ShowInRow value={show}>{children}</ShowInRow>
      </View>
    </ScrollView>
  )
}

/** For a pill: keeps it in sight while it is chosen. */
export function useSightInRow(isChosen: boolean): RefObject<View | null> {
  const show = useContext(ShowInRow)
  const pill = useRef<View>(null)
  useEffect(() => {
    if (isChosen && pill.current) show?.(pill.current)
  }, [isChosen, show])
  return pill
}
