import type {ReactNode} from 'react'
import type {StyleProp, ViewStyle} from 'react-native'

export interface MotionProps {
  /** The content comes in when true, goes out when false. */
  shown: boolean
  /**
   * Where the content comes from: its own size above, below or beside its place, a little below, or nowhere. A little
   * is less than half a button: one that is pressed while it comes in stays under the finger.
   */
  from?: 'above' | 'below' | 'left' | 'right' | 'near' | 'still'
  /** How long coming and going take, in milliseconds. Content that comes in 0 is there from the first frame on. */
  enter: number
  leave: number
  /** How long the content waits before it comes in. */
  delay?: number
  /** Called when the content has gone out. */
  onGone?: (() => void) | undefined
  style?: StyleProp<ViewStyle>
  children: ReactNode
}

/** Content from outside is out of sight at first, and need not fade: the page under it would shine through. */
export const comesFromOutside = (from: MotionProps['from']): boolean =>
  from === 'below' || from === 'left' || from === 'right'
