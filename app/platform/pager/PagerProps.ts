import type {ReactElement} from 'react'

export interface PagerProps {
  /** What the pages show, for a screen reader. */
  label: string
  /** The page that is shown; another one is moved to. */
  index: number
  /** Told when the user has moved to another page. */
  onChange: (index: number) => void
  /** Told when somebody is busy with the pages, by finger, mouse or keyboard, and when no longer. */
  onHold?: (isHeld: boolean) => void
  direction: 'rtl' | 'ltr'
  /** There is nothing else to do: the arrow keys turn the pages wherever the focus is. */
  autoFocus?: boolean
  pages: readonly ReactElement[]
}

/** Keeps the pager from turning its pages while a finger moves something in them. */
export type HoldPage = (isHeld: boolean) => void
