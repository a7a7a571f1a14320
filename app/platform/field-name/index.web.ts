import {useMemo} from 'react'
import type {FieldName} from '#/platform/field-name/FieldName'

/** The same object for as long as the name is the same: then the other fields of a page are not drawn again. */
export const useFieldName = (name: string | undefined): FieldName =>
  useMemo(() => ({shown: {}, field: {'aria-label': name}}), [name])
