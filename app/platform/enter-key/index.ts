import type {TextInputProps} from 'react-native'

/** Has the keyboard's Enter send a text of several lines. */
export const sendOnEnter = (send: () => void): TextInputProps => ({
  submitBehavior: 'submit',
  onSubmitEditing: send,
})

/** For a field of one line in which Enter has nothing to go on to. */
export const endOnEnter: TextInputProps = {blurOnSubmit: true}
