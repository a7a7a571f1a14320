import {useEffect, useState} from 'react'
import {Keyboard, Platform} from 'react-native'

/** How much of the screen's foot the keyboard covers. */
export function useKeyboardHeight(): number {
  const [height, setHeight] = useState(0)
  useEffect(() => {
    const isApple = Platform.OS === 'ios'
    const shown = Keyboard.addListener(isApple ? 'keyboardWillShow' : 'keyboardDidShow', event =>
      setHeight(event.endCoordinates.height),
    )
    const hidden = Keyboard.addListener(isApple ? 'keyboardWillHide' : 'keyboardDidHide', () => setHeight(0))
    return () => {
      shown.remove()
      hidden.remove()
    }
  }, [])
  return height
}

/** Phones scroll to the field that is typed into by themselves. */
export const showFocusedField = (): void => {}
