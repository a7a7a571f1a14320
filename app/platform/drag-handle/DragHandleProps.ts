import type {ReactNode} from 'react'

export interface DragHandleProps {
  /** What a screen reader says. */
  label: string
  /** How far it has been dragged down, with what the page has scrolled meanwhile. */
  onDrag: (distance: number) => void
  /** Let go, so far down; undefined when the system broke the drag off. */
  onDrop: (distance: number | undefined) => void
  /** Tapped and not dragged. */
  onPress: () => void
  /** An arrow key: -1 up, 1 down. */
  onStep?: (step: -1 | 1) => void
  children: ReactNode
}
