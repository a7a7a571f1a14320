import {ScrollView} from 'react-native'

/** What is dragged in a browser finds by itself what scrolls. */
export const DragScrollView = ScrollView
