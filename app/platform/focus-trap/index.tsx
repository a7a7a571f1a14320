import {View} from 'react-native'
import type {FocusTrapProps} from '#/platform/focus-trap/FocusTrapProps'

/** A screen reader stays inside while this is on top. */
export function FocusTrap({isActive, onEscape, children}: FocusTrapProps) {
  return (
    <View
      accessibilityViewIsModal={isActive}
      onAccessibilityEscape={onEscape}
      style={{flexShrink: 1, pointerEvents: 'box-none'}}
    >
      {children}
    </View>
  )
}
