import type {TextInputProps, TextProps} from 'react-native'

/** Props for the text that shows a field's name, and for the field, so that a screen reader says the name there. */
export interface FieldName {
  readonly shown: Pick<TextProps, 'nativeID' | 'aria-label'>
  readonly field: Pick<TextInputProps, 'aria-label' | 'aria-labelledby'>
}
