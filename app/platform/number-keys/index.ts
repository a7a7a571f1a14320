import {Platform, type TextInputProps} from 'react-native'

/** The keyboard for scores. An iPhone's plain number pad has no key that leads on to the next field. */
export const numberKeys: Pick<TextInputProps, 'inputMode' | 'keyboardType'> =
  Platform.OS === 'ios' ? {keyboardType: 'numbers-and-punctuation'} : {inputMode: 'decimal'}
