import type {ReactNode} from 'react'

export interface DragHandleProps {
  /** What a screen reader says. */
  label: string
  /** Called with how far the row has been dragged down, which includes how far the page has scrolled meanwhile. */
  onDrag: (distance: number) => void
  /** Called with how far down the row was let go; undefined when the system broke the drag off. */
  onDrop: (distance: number | undefined) => void
  /** Tapped and not dragged. */
  onPress: () => void
  /** An arrow key: -1 up, 1 down. */
  onStep?: (step: -1 | 1) => void
  children: ReactNode
}
