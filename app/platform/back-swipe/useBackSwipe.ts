import type {GestureResponderHandlers} from 'react-native'

/** Has a swipe from the side on which lines begin call `goBack`. Its answer are props for the outermost view. */
export type UseBackSwipe = (
  direction: 'rtl' | 'ltr',
  goBack: () => void,
) => GestureResponderHandlers | undefined
