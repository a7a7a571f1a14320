import type {TextInputProps} from 'react-native'

/** Enter sends; with Shift it begins a new line, and while a word is being composed it ends that. */
export const sendOnEnter = (send: () => void): TextInputProps => ({
  onKeyPress(event) {
    const {key, shiftKey, isComposing} = event.nativeEvent as unknown as KeyboardEvent
    if (key !== 'Enter' || shiftKey || isComposing) return
    event.preventDefault()
    send()
  },
})
