import {useId} from 'react'
import {Platform} from 'react-native'
import type {FieldName} from '#/platform/field-name/FieldName'

/** In the place of a field's own name Android says its text, or its hint. It does say a label's text. */
export function useFieldName(name: string | undefined): FieldName {
  const nativeID = useId()
  return Platform.OS === 'android'
    ? {shown: {nativeID, 'aria-label': name}, field: {'aria-labelledby': nativeID}}
    : {shown: {}, field: {'aria-label': name}}
}
