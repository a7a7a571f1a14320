import type {ViewStyle} from 'react-native'

/** Lets a browser glide between two looks; phones change at once. */
export const transition = (properties: string, milliseconds: number): ViewStyle =>
  ({transitionProperty: properties, transitionDuration: `${milliseconds}ms`}) as object
