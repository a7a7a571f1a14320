import {useEffect, useState} from 'react'
import {Keyboard, Platform, TextInput} from 'react-native'
import {scrollToField} from '#/platform/keyboard/scrollToField'
import {useSafeAreaInsets} from '#/platform/safe-area'

const isApple = Platform.OS === 'ios'

/** How much of the screen's foot the keyboard covers. */
export function useKeyboardHeight(): number {
  const {bottom} = useSafeAreaInsets()
  // The keyboard may be open already when a view comes.
  const [height, setHeight] = useState(() => Keyboard.metrics()?.height ?? 0)
  useEffect(() => {
    const shown = Keyboard.addListener(isApple ? 'keyboardWillShow' : 'keyboardDidShow', event =>
      setHeight(event.endCoordinates.height),
    )
    const hidden = Keyboard.addListener(isApple ? 'keyboardWillHide' : 'keyboardDidHide', () => setHeight(0))
    return () => {
      shown.remove()
      hidden.remove()
    }
  }, [])
  // Android counts from the phone's own buttons on, which the keyboard covers too.
  return isApple || height === 0 ? height : height + bottom
}

// An iPhone does not look after the field when the page makes room for the keyboard, as Android does.
if (isApple) {
  Keyboard.addListener('keyboardDidShow', () => scrollToField(TextInput.State.currentlyFocusedInput()))
}

/** Browsers need it. On phones the field is kept in view by the system, or by the listener above. */
export const showFocusedField = (): void => {}

/** Call it before a sheet or page is opened: the keyboard would stay, and cover half of the screen. */
export const hideKeyboard = (): void => Keyboard.dismiss()

/** Call it when the last field is left. */
export const endTyping = hideKeyboard
