import type {TextInputProps} from 'react-native'
import {endTyping} from '#/platform/keyboard'

/** Enter sends; with Shift it begins a new line, and while a word is being composed it ends that. */
export const sendOnEnter = (send: () => void): TextInputProps => ({
  onKeyPress(event) {
    const {key, shiftKey, isComposing} = event.nativeEvent as unknown as KeyboardEvent
    if (key !== 'Enter' || shiftKey || isComposing) return
    event.preventDefault()
    send()
  },
})

/** For a field of one line in which Enter has nothing to go on to: the field keeps the focus. */
export const endOnEnter: TextInputProps = {
  blurOnSubmit: false,
  onKeyPress({nativeEvent}) {
    const {key, isComposing} = nativeEvent as unknown as KeyboardEvent
    if (key === 'Enter' && !isComposing) endTyping()
  },
}
