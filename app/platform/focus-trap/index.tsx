import {View} from 'react-native'
import type {FocusTrapProps} from '#/platform/focus-trap/FocusTrapProps'
import {useReaderFocus} from '#/platform/page-focus'
import {passThrough} from '#/platform/touch/passThrough'

/** A screen reader stays inside while this is on top, and begins with its title. */
export function FocusTrap({isActive, onEscape, children}: FocusTrapProps) {
  const frame = useReaderFocus<View>(isActive)
  return (
    <View
      ref={frame}
      accessibilityViewIsModal={isActive}
      onAccessibilityEscape={onEscape}
      style={[passThrough, {flexShrink: 1}]}
    >
      {children}
    </View>
  )
}
