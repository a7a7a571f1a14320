import {Platform, View} from 'react-native'
import type {FocusTrapProps} from '#/platform/focus-trap/FocusTrapProps'
import {useReaderFocus} from '#/platform/page-focus'
import {passThrough} from '#/platform/touch/passThrough'

/** A screen reader stays inside while this is on top. An iPhone's has to be told so, and begins with what comes first. */
export function FocusTrap({isActive, onEscape, children}: FocusTrapProps) {
  const frame = useReaderFocus<View>(isActive && Platform.OS === 'ios')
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
