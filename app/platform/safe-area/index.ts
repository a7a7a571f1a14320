import {SafeAreaProvider, useSafeAreaInsets} from 'react-native-safe-area-context'

/** How far a notch or the system's bars reach over the page. */
export {SafeAreaProvider, useSafeAreaInsets}
