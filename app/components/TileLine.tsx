import type {ReactNode} from 'react'
import {View} from 'react-native'
import {RowName, usualNameOf} from '#/components/rowName'

/** The items by the line, for a long list of tiles. */
export function inLines<Item>(items: readonly Item[], columns: number): readonly (readonly Item[])[] {
  return Array.from({length: Math.ceil(items.length / columns)}, (_, index) =>
    items.slice(index * columns, (index + 1) * columns),
  )
}

interface TileLineProps<Item> {
  line: readonly Item[]
  row: (item: Item, handle: null) => ReactNode
  keyOf: (item: Item) => string
  nameOf?: (item: Item) => string | undefined
  columns: number
  gap: number
}

/** Tiles of one width, side by side. */
export function TileLine<Item>({line, row, keyOf, nameOf = usualNameOf, columns, gap}: TileLineProps<Item>) {
  return (
    <View style={{flexDirection: 'row', gap}}>
      {line.map(item => (
        <View key={keyOf(item)} style={{flex: 1}}>
          <RowName name={nameOf(item)}>{row(item, null)}</RowName>
        </View>
      ))}
      {/* The last line's tiles are no wider than the others. */}
      {line.length < columns ? (
        <View style={{flex: columns - line.length, marginStart: gap * (columns - line.length - 1)}} />
      ) : null}
    </View>
  )
}
