import {ScrollView} from 'react-native'
import type {ScrollAreaProps} from '#/platform/scroll-area/ScrollAreaProps'

/** For a page that scrolls only where it does not fit, and needs nothing else of a scroll view. */
export const ScrollArea = ({style, contentStyle, children}: ScrollAreaProps) => (
  <ScrollView keyboardShouldPersistTaps="handled" style={style} contentContainerStyle={contentStyle}>
    {children}
  </ScrollView>
)
