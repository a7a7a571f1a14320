import {type ReactNode, useState} from 'react'
import {PanResponder, View} from 'react-native'
import {CardGround} from '#/components/CardGround'
import type {PanelHeight} from '#/components/map/PanelHeight'
import {Pressable} from '#/components/Pressable'
import {contentWidth} from '#/components/screenSize'
import {holdPointer} from '#/platform/held-pointer'
import {useTexts} from '#/shell/texts/useTexts'
import {corners} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'
import {useHolderState} from '#/state/useHolder'
import {useLatest} from '#/state/useLatest'

interface ResizableBottomPanelProps {
  height: PanelHeight
  /** Shares of the available height between which it stays. */
  lowest: number
  highest: number
  /** The panel takes the half of the map where lines end, from top to bottom, and stays so. */
  isBeside?: boolean
  /** Stays in view, and can be dragged like the handle. */
  header: ReactNode
  children: ReactNode
}

/** A panel's content is as wide as on other pages. Its scroll bar stands at the window's edge. */
export const panelColumn = {alignSelf: 'center', width: '100%', maxWidth: contentWidth} as const

/** A shorter way is a tap by a hand that is not quite still. */
const shortestDrag = 4

/** Lies over a map, from one side to the other; people drag it by its head to see more of it or of the map. */
export function ResizableBottomPanel({
  height,
  lowest,
  highest,
  isBeside = false,
  header,
  children,
}: ResizableBottomPanelProps) {
  const {t} = useTexts()
  const colors = useColors()
  const {share} = useHolderState(height)
  const [available, setAvailable] = useState(0)
  const within = (wanted: number) => Math.min(highest, Math.max(lowest, wanted))
  const shown = within(share)

  const latest = useLatest({available, shown, within})
  const [drag] = useState(() => {
    let start = 0
    /** How far the hand had moved before it was a drag. */
    let ahead = 0
    return PanResponder.create({
      onMoveShouldSetPanResponderCapture: (_, {dy}) => {
        ahead = dy
        return Math.abs(dy) >= shortestDrag
      },
      onPanResponderTerminationRequest: () => false,
      onPanResponderGrant: () => {
        start = latest.current.shown
      },
      onPanResponderMove: (_, {dy}) => {
        const {available, within} = latest.current
        if (available > 0) height.change(within(start - (ahead + dy) / available))
      },
    })
  })

  return (
    <View
      pointerEvents="box-none"
      onLayout={({nativeEvent}) => setAvailable(nativeEvent.layout.height)}
      style={{
        position: 'absolute',
        top: 0,
        bottom: 0,
        start: isBeside ? '50%' : 0,
        end: 0,
        justifyContent: 'flex-end',
      }}
    >
      <View
        style={{
          height: isBeside ? '100%' : `${shown * 100}%`,
          backgroundColor: colors.surface,
          borderTopStartRadius: corners.larger,
          borderTopEndRadius: corners.larger,
          boxShadow: '0 -4px 16px #00000026',
          overflow: 'hidden',
        }}
      >
        <View
          ref={holdPointer}
          {...(!isBeside && drag.panHandlers)}
          style={{cursor: 'grab', touchAction: 'none', userSelect: 'none'} as object}
        >
          {isBeside ? null : (
            <Pressable
              movesAway
              label={t('Change the height')}
              hitSlop={{top: 12, bottom: 12}}
              onPress={() => height.change(shown < highest ? highest : lowest)}
              style={{height: 20, alignItems: 'center', justifyContent: 'center'}}
            >
              <View
                style={{width: 40, height: 4, borderRadius: corners.round, backgroundColor: colors.fieldLine}}
              />
            </Pressable>
          )}
          <View style={panelColumn}>{header}</View>
        </View>
        <View style={{height: 1, backgroundColor: colors.strongOutline}} />
        <View style={{flex: 1}}>
          <CardGround value={1}>{children}</CardGround>
        </View>
      </View>
    </View>
  )
}
