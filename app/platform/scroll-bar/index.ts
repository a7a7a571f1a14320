import type {ViewStyle} from 'react-native'

/** For a list that scrolls on a page: it stays in line with the views above and below. A phone's bar takes no room. */
export const steadyBar: ViewStyle = {}

/** For a list in a sheet or dialog: the bar stands in the room around the content. */
export const barAtEdge: ViewStyle = {}

/** For a row that scrolls sideways: a mouse has only the bar to move it by. */
export const sidewaysBar = {showsHorizontalScrollIndicator: false}
