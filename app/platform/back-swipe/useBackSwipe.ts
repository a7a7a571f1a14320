import type {GestureResponderHandlers} from 'react-native'

/** Has a swipe from the side on which lines begin call `goBack`; what it returns belongs to the outermost view. */
export type UseBackSwipe = (
  direction: 'rtl' | 'ltr',
  goBack: () => void,
) => GestureResponderHandlers | undefined
