import {useMemo} from 'react'
import type {FieldName} from '#/platform/field-name/FieldName'

/** The same as long as the name is: of a page full of fields, only what has changed is drawn again. */
export const useFieldName = (name: string | undefined): FieldName =>
  useMemo(() => ({shown: {}, field: {'aria-label': name}}), [name])
