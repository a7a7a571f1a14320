import type {ViewStyle} from 'react-native'

/** For the parts of a long page: phones need no help with them. */
export const drawnWhenSeen: ViewStyle = {}
