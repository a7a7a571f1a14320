import type {TextInput, View} from 'react-native'
import {scrollToField} from '#/platform/keyboard/scrollToField'

/** Puts the cursor into a text field, and scrolls until all of its `frame` is seen. */
export function leadToField(field: TextInput | View | null, frame: View | null): void {
  if (field && 'isFocused' in field) field.focus()
  scrollToField(frame)
}
