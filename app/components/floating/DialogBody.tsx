import type {ReactNode} from 'react'
import {View} from 'react-native'
import {SheetScroll} from '#/components/floating/SheetScroll'
import {columns, stacked} from '#/shell/theme/layouts'
import {space} from '#/shell/theme/measures'

interface DialogBodyProps {
  /** The buttons, which stay in sight however long the rest is. */
  buttons: ReactNode
  children: ReactNode
}

/** A dialog's content, which scrolls where it is higher than the screen, and its buttons. */
export const DialogBody = ({buttons, children}: DialogBodyProps) => (
  <View style={{flexShrink: 1, gap: space.large}}>
    <SheetScroll contentContainerStyle={stacked.large} keyboardShouldPersistTaps="handled">
      {children}
    </SheetScroll>
    <View style={[columns.small, {justifyContent: 'flex-end', flexWrap: 'wrap'}]}>{buttons}</View>
  </View>
)
