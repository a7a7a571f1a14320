import type {ReactNode} from 'react'
import {ScrollView} from 'react-native'

interface PillRowProps {
  /** The room before the first and after the last one, which scrolls with them. */
  inset?: number
  children: ReactNode
}

/** Pills beside one another; where there is no room for all, they scroll. */
export const PillRow = ({inset = 0, children}: PillRowProps) => (
  <ScrollView
    horizontal
    showsHorizontalScrollIndicator={false}
    keyboardShouldPersistTaps="handled"
    style={{flexGrow: 0, marginHorizontal: -inset}}
    contentContainerStyle={{gap: 8, paddingHorizontal: inset}}
  >
    {children}
  </ScrollView>
)
