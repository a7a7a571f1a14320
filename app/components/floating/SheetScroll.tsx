import {ScrollView, type ScrollViewProps} from 'react-native'
import {useSheetFoot} from '#/components/floating/SheetFoot'
import {barAtEdge} from '#/platform/scroll-bar'

interface SheetScrollProps extends Omit<ScrollViewProps, 'style'> {
  /** False where buttons stand below it. */
  isLast?: boolean
}

/** The content of a sheet or dialog, which scrolls where it is higher than the screen. */
export function SheetScroll({isLast = true, contentContainerStyle, ...rest}: SheetScrollProps) {
  const foot = useSheetFoot(isLast)
  return (
    <ScrollView
      {...rest}
      style={[{flexGrow: 0}, barAtEdge]}
      // Arabic letters reach a little below their line: without this room the content could always be scrolled.
      contentContainerStyle={[contentContainerStyle, {paddingBottom: Math.max(2, foot)}]}
    />
  )
}
