import {ScrollView} from 'react-native'
import type {ScrollAreaProps} from '#/platform/scroll-area/ScrollAreaProps'

/** For a page that only has to scroll when it does not fit; what else happens to it is nobody's business. */
export const ScrollArea = ({style, contentStyle, children}: ScrollAreaProps) => (
  <ScrollView keyboardShouldPersistTaps="handled" style={style} contentContainerStyle={contentStyle}>
    {children}
  </ScrollView>
)
