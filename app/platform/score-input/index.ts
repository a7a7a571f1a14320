import {Platform, type TextInputProps} from 'react-native'

/** For a field with a score. An iPhone's plain number pad has no key that leads on to the next field. */
export const scoreInput: TextInputProps =
  Platform.OS === 'ios' ? {keyboardType: 'numbers-and-punctuation'} : {inputMode: 'decimal'}
