import {useEffect} from 'react'
import {View} from 'react-native'
import {showFocusedField, useKeyboardHeight} from '#/platform/keyboard'

/**
 * Stands below what scrolls, which then ends where the keyboard begins. Only so phones bring the field that is typed
 * into in sight. While there is no keyboard, it is `least` high.
 */
export function KeyboardRoom({least = 0}: {least?: number}) {
  const keyboard = useKeyboardHeight()
  useEffect(() => {
    if (keyboard > 0) showFocusedField()
  }, [keyboard])
  return <View style={{height: keyboard || least}} />
}
