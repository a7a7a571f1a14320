import type {ReactElement, ReactNode} from 'react'
import type {ViewStyle} from 'react-native'

export interface LongListProps<Item> {
  items: readonly Item[]
  keyOf: (item: Item) => string
  row: (item: Item, index: number) => ReactNode
  /** Above the first and below the last row; they scroll with them. */
  header?: ReactElement
  footer?: ReactElement
  /** Stands in the rows' place while there are none. */
  empty?: ReactElement
  /** What was searched for: the answer to another search is read from its top. */
  search?: string | undefined
  /** Around all of it. */
  contentStyle: ViewStyle
  /** The colour of what turns while the list is loaded again. */
  accent: string
  /** What a screen reader says meanwhile. */
  waitText: string
  /** The colour of rows that the user reaches before they are drawn. */
  shade?: string
  /** About how high a row is. */
  rowHeight?: number
  /** Between the rows. */
  gap: number
  /** The user pulls the list down to load it again. */
  onRefresh?: (() => Promise<unknown>) | undefined
  /** Called when the end is near or in sight; left out while there is nothing more to fetch. */
  onNearEnd?: (() => unknown) | undefined
}
