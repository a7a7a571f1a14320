import type {TextInput, View} from 'react-native'
import {scrollToField} from '#/platform/keyboard/scrollToField'

/** Puts the cursor into a field that is typed into, and has all of its `frame` seen. */
export function leadToField(field: TextInput | View | null, frame: View | null): void {
  if (field && 'isFocused' in field) field.focus()
  scrollToField(frame)
}
