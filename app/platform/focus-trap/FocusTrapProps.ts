import type {ReactNode} from 'react'

export interface FocusTrapProps {
  isActive: boolean
  /** A menu says itself what it is; all else is a dialog, and bears the name of its heading. */
  isMenu?: boolean
  onEscape: () => void
  children: ReactNode
}
