import type {ReactElement, ReactNode} from 'react'
import type {ViewStyle} from 'react-native'

export interface LongListProps<Item> {
  items: readonly Item[]
  keyOf: (item: Item) => string
  /** Gets the item behind it as well; a row is drawn again only when one of them, or this function, is another. */
  row: (item: Item, next: Item | undefined) => ReactNode
  /** Above the first and below the last row; they scroll with them. */
  header?: ReactElement
  footer?: ReactElement
  /** Stands in the rows' place while there are none. */
  empty?: ReactElement
  /** What the rows are there for, such as a search: those for another one are read from the first. */
  purpose?: string | undefined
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
  /**
   * The first item stands at the foot, where the list opens, and each that follows above the one before: messages,
   * the newest first. Whoever has scrolled up stays there when a new one comes.
   */
  isFromFoot?: boolean
  /** Called while one scrolls: whether the foot is in sight, with what comes in there. */
  onFoot?: ((isInSight: boolean) => void) | undefined
  /** Called with the item that stands about in the middle of the screen, each time that it is another. */
  onSight?: ((item: Item) => void) | undefined
  /** The user pulls the list down to load it again. */
  onRefresh?: (() => Promise<unknown>) | undefined
  /** Called when the end is near or in sight; left out while there is nothing more to fetch. */
  onNearEnd?: (() => unknown) | undefined
}
