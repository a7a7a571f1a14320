import {View} from 'react-native'
import type {FocusTrapProps} from '#/platform/focus-trap/FocusTrapProps'
import {passThrough} from '#/platform/touch/passThrough'

/** A screen reader stays inside while this is on top. */
export function FocusTrap({isActive, onEscape, children}: FocusTrapProps) {
  return (
    <View
      accessibilityViewIsModal={isActive}
      onAccessibilityEscape={onEscape}
      style={[passThrough, {flexShrink: 1}]}
    >
      {children}
    </View>
  )
}
