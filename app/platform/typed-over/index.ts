import type {TextInputProps} from 'react-native'

/** For a field whose text is marked when it is entered, so that the first key replaces it. */
export const typedOver: TextInputProps = {selectTextOnFocus: true}

export const markText = (_focus: unknown): void => {}
