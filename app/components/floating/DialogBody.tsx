import type {ReactNode} from 'react'
import {View} from 'react-native'
import {SheetScroll} from '#/components/floating/SheetScroll'
import {space} from '#/shell/theme/measures'

interface DialogBodyProps {
  /** Stay in sight, however long the rest is. */
  buttons: ReactNode
  children: ReactNode
}

/** What a dialog says, which scrolls where it is higher than the screen, and its buttons. */
export const DialogBody = ({buttons, children}: DialogBodyProps) => (
  <View style={{flexShrink: 1, gap: space.large}}>
    <SheetScroll contentContainerStyle={{gap: space.large}} keyboardShouldPersistTaps="handled">
      {children}
    </SheetScroll>
    <View style={{flexDirection: 'row', justifyContent: 'flex-end', flexWrap: 'wrap', gap: space.small}}>
      {buttons}
    </View>
  </View>
)
