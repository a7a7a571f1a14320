import type {ReactElement} from 'react'

export interface PagerProps {
  /** The page that is shown; another one is moved to. */
  index: number
  /** Told when the user has moved to another page. */
  onChange: (index: number) => void
  /** Told when the user takes hold of the pages and when they let go. */
  onHold?: (isHeld: boolean) => void
  direction: 'rtl' | 'ltr'
  pages: readonly ReactElement[]
}
