import type {ReactNode} from 'react'
import type {ViewStyle} from 'react-native'

export interface ScrollAreaProps {
  style: ViewStyle
  contentStyle: ViewStyle
  children: ReactNode
}
