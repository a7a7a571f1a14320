import {ScrollView, type ScrollViewProps} from 'react-native'
import {barAtEdge} from '#/platform/scroll-bar'

/** What scrolls in a sheet or dialog, where it is higher than the screen. */
export const SheetScroll = ({contentContainerStyle, ...rest}: Omit<ScrollViewProps, 'style'>) => (
  <ScrollView
    {...rest}
    style={[{flexGrow: 0}, barAtEdge]}
    // Arabic letters reach a little below their line: without this there would always be something to scroll.
    contentContainerStyle={[{paddingBottom: 2}, contentContainerStyle]}
  />
)
