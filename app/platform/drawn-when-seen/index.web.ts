import type {ViewStyle} from 'react-native'

/**
 * For the parts of a long page: the browser draws only those near the window.
 * What stands out from its part, a shadow or the keyboard's mark, would be cut off without the room around it.
 */
export const drawnWhenSeen = {
  contentVisibility: 'auto',
  containIntrinsicSize: 'auto 300px',
  margin: -6,
  padding: 6,
} as ViewStyle
