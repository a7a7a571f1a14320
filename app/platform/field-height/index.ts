import type {RefObject} from 'react'
import type {TextInput} from 'react-native'

/** A phone's field is as high as its text by itself. */
export function useFieldHeight(_field: RefObject<TextInput | null>, _text: string | undefined): void {}
