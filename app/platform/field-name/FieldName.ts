import type {TextInputProps, TextProps} from 'react-native'

/** What the text that shows a field's name gets, and the field itself, so that a screen reader says it there. */
export interface FieldName {
  readonly shown: Pick<TextProps, 'nativeID' | 'aria-label'>
  readonly field: Pick<TextInputProps, 'aria-label' | 'aria-labelledby'>
}
