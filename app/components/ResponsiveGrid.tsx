import {Children, type ReactNode, useState} from 'react'
import {useWindowDimensions, View} from 'react-native'
import {useScreenSize} from '#/components/screenSize'

const gap = 8

/** A small set in cells twice as wide as high, where that leaves room for a finger. Choices have a `label`. */
export function ResponsiveGrid({label, children}: {label?: string; children: ReactNode}) {
  const size = useScreenSize()
  const window = useWindowDimensions()
  const isLandscape = window.width > window.height
  const columns = {phone: isLandscape ? 5 : 4, tablet: 5, desktop: 6}[size]
  const [width, setWidth] = useState(0)
  // A hair less than its share, or phones would find no room for a row's last cell.
  const cell = (width - (columns - 1) * gap) / columns - 0.01
  return (
    <View
      role={label === undefined ? undefined : 'radiogroup'}
      aria-label={label}
      onLayout={event => setWidth(Math.floor(event.nativeEvent.layout.width))}
      style={{flexDirection: 'row', flexWrap: 'wrap', gap, overflow: 'hidden'}}
    >
      {width > 0
        ? Children.map(children, child => (
            <View style={{width: cell, height: Math.max(44, cell / 2)}}>{child}</View>
          ))
        : null}
    </View>
  )
}
