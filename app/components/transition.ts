import type {ViewStyle} from 'react-native'

/** Lets a browser glide from one look to another; phones change at once. */
export const transition = (properties: string, milliseconds: number): ViewStyle =>
  ({transitionProperty: properties, transitionDuration: `${milliseconds}ms`}) as object
