import type {ViewStyle} from 'react-native'

/** For what scrolls on a page: it keeps in line with what stands above and below. A phone's bar takes no room. */
export const steadyBar: ViewStyle = {}

/** The same in a sheet or dialog: the bar stands in the room around the content. */
export const barAtEdge: ViewStyle = {}

/** For a row that scrolls sideways: a mouse has nothing else to move it by. */
export const sidewaysBar = {showsHorizontalScrollIndicator: false}
