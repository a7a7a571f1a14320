import type {ReactNode} from 'react'

export interface FocusTrapProps {
  isActive: boolean
  /** True for a menu. All else is a dialog, and bears the name of its heading. */
  isMenu?: boolean
  onEscape: () => void
  children: ReactNode
}
