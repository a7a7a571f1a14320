import type {ReactElement} from 'react'

export interface PagerProps {
  /** The name of the pages, for a screen reader. */
  label: string
  /** The page that is shown; with another index, the pager moves there. */
  index: number
  /** Told when the user has moved to another page. */
  onChange: (index: number) => void
  /** Called when somebody begins to touch the pages, by finger, mouse or keyboard, and when they have stopped. */
  onHold?: (isHeld: boolean) => void
  direction: 'rtl' | 'ltr'
  /** The pager is all there is on its page: the arrow keys turn its pages wherever the focus is. */
  autoFocus?: boolean
  pages: readonly ReactElement[]
}

/** Keeps the pager from turning its pages while a finger moves a view in them. */
export type HoldPage = (isHeld: boolean) => void
