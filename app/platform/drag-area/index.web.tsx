import {ScrollView} from 'react-native'

/** In a browser, the drag handle finds the scrolling element by itself. */
export const DragScrollView = ScrollView
