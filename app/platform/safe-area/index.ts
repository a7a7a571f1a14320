import {SafeAreaProvider, useSafeAreaInsets} from 'react-native-safe-area-context'

/** How far the screen's own things (a notch, the system's bars) reach over the page. */
export {SafeAreaProvider, useSafeAreaInsets}
