import type {ReactNode} from 'react'

export interface FocusTrapProps {
  isActive: boolean
  onEscape: () => void
  children: ReactNode
}
