import {Platform, type TextInputProps} from 'react-native'

/**
 * For a field with a score. A score that is there already is marked, so that the one that is typed takes its place.
 * An iPhone's plain number pad has no key that leads on to the next field.
 */
export const scoreInput: TextInputProps = {
  selectTextOnFocus: true,
  ...(Platform.OS === 'ios' ? {keyboardType: 'numbers-and-punctuation'} : {inputMode: 'decimal'}),
}

export const markScore = (_focus: unknown): void => {}
