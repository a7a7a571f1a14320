import {View, type ViewStyle} from 'react-native'
import type {ScrollAreaProps} from '#/platform/scroll-area/ScrollAreaProps'

const scrolling = {overflow: 'auto'} as unknown as ViewStyle

/** A browser scrolls by itself: the first page does without the toolkit's large scroll view. */
export const ScrollArea = ({style, contentStyle, children}: ScrollAreaProps) => (
  <View style={[style, scrolling]}>
    <View style={contentStyle}>{children}</View>
  </View>
)
