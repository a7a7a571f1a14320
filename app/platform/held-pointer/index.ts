import type {View} from 'react-native'

/** The `ref` of a draggable view, which then also hears of a mouse that has quickly left it. */
export const holdPointer = (_: View | null): void => {}
