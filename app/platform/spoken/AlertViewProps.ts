import type {ViewProps} from 'react-native'

export interface AlertViewProps extends ViewProps {
  /** What a screen reader says at once; browsers find it in the view. */
  text: string
}
