import type {ReactElement, ReactNode} from 'react'
import type {ViewStyle} from 'react-native'

export interface LongListProps<Item> {
  items: readonly Item[]
  keyOf: (item: Item) => string
  /** Also gets the next item. A row is drawn again only when an item or this function is another. */
  row: (item: Item, next: Item | undefined) => ReactNode
  /** Above the first and below the last row; both scroll with the rows. */
  header?: ReactElement
  footer?: ReactElement
  /** Stands in the rows' place while there are none. */
  empty?: ReactElement
  /** Names the list's contents, such as a search: with another purpose it begins at its first row again. */
  purpose?: string | undefined
  /** The room around the rows, with header and footer. */
  contentStyle: ViewStyle
  /** The colour of the sign that turns while the list is loaded again. */
  accent: string
  /** What a screen reader says while the list is loaded again. */
  waitText: string
  /** The colour of rows that the user reaches before they are drawn. */
  shade?: string
  /** About how high a row is, in points. */
  rowHeight?: number
  /** Between the rows. */
  gap: number
  /**
   * The first item stands at the foot, where the list opens, and each that follows above the one before: messages,
   * the newest first. A reader who has scrolled up stays there when a message comes.
   */
  isFromFoot?: boolean
  /** Called while the list is scrolled: whether its foot, where new items come in, is in sight. */
  onFoot?: ((isInSight: boolean) => void) | undefined
  /** Called with the item that stands about in the middle of the screen, each time that it is another. */
  onSight?: ((item: Item) => void) | undefined
  /** The user pulls the list down to load it again. */
  onRefresh?: (() => Promise<unknown>) | undefined
  /** Called when the end is near or in sight; left out while there is nothing more to fetch. */
  onNearEnd?: (() => unknown) | undefined
}
