import {useEffect} from 'react'
import {View} from 'react-native'
import {showFocusedField, useKeyboardHeight} from '#/platform/keyboard'

/**
 * Stands below a scrolling view, which then ends where the keyboard begins: without this, phones would not bring the
 * focused field in sight. While there is no keyboard, it is `least` high.
 */
export function KeyboardRoom({least = 0}: {least?: number}) {
  const keyboard = useKeyboardHeight()
  useEffect(() => {
    if (keyboard > 0) showFocusedField()
  }, [keyboard])
  return <View style={{height: keyboard || least}} />
}
