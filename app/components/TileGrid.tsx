import {Children, createContext, type ReactNode, useState} from 'react'
import {View} from 'react-native'

const gap = 8

/** The width of the tile around a view. */
export const TileWidth = createContext(0)

interface TileGridProps {
  /** The widest that a tile may get. */
  mostWidth?: number
  leastColumns?: number
  /** How many tiles stand in a row of this width, where the widths above do not decide. */
  columnsOf?: (width: number) => number
  children: ReactNode
}

/** Tiles of one width, side by side over the whole width. */
export function TileGrid({
  mostWidth = Number.POSITIVE_INFINITY,
  leastColumns = 1,
  columnsOf = width => Math.ceil((width + gap) / (mostWidth + gap)),
  children,
}: TileGridProps) {
  const [width, setWidth] = useState(0)
  const columns = Math.max(leastColumns, columnsOf(width))
  // A row whose tiles are a hair too wide would lose its last one, and browsers tell a width of 229.6 as 230.
  const tileWidth = Math.floor((width - 0.5 - (columns - 1) * gap) / columns)
  return (
    <View
      onLayout={({nativeEvent}) => setWidth(nativeEvent.layout.width)}
      style={{flexDirection: 'row', flexWrap: 'wrap', gap}}
    >
      <TileWidth value={tileWidth}>
        {width > 0 ? Children.map(children, tile => <View style={{width: tileWidth}}>{tile}</View>) : null}
      </TileWidth>
    </View>
  )
}
