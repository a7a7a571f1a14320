import type {View} from 'react-native'

/** As the `ref` of what can be dragged: it hears of a mouse also where that has left it before it was seen to move. */
export const holdPointer = (_: View | null): void => {}
