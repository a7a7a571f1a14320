import {createContext, useContext, useEffect, useRef, useState} from 'react'
import {View} from 'react-native'
import PagerView from 'react-native-pager-view'
import type {HoldPage, PagerProps} from '#/platform/pager/PagerProps'

const Hold = createContext<HoldPage>(() => {})

export const useHoldPage = (): HoldPage => useContext(Hold)

/** Pages side by side, one at a time, turned by swiping. */
export function Pager({label, index, onChange, onHold, direction, pages}: PagerProps) {
  const pager = useRef<PagerView>(null)
  const shown = useRef(index)
  const [hold] = useState(() => (isHeld: boolean) => pager.current?.setScrollEnabled(!isHeld))
  useEffect(() => {
    if (index !== shown.current) pager.current?.setPage(index)
    hold(false)
  }, [index, hold])
  return (
    <PagerView
      ref={pager}
      aria-label={label}
      initialPage={index}
      layoutDirection={direction}
      onPageSelected={({nativeEvent: {position}}) => {
        // Android also tells which page is the first.
        if (position === shown.current) return
        shown.current = position
        onChange(position)
      }}
      onPageScrollStateChanged={({nativeEvent}) => onHold?.(nativeEvent.pageScrollState === 'dragging')}
      style={{flex: 1}}
    >
      {pages.map((page, place) => (
        <View key={page.key} aria-hidden={place !== index} style={{flex: 1}}>
          <Hold value={hold}>{page}</Hold>
        </View>
      ))}
    </PagerView>
  )
}
