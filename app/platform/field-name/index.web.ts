import type {FieldName} from '#/platform/field-name/FieldName'

export const useFieldName = (name: string | undefined): FieldName => ({
  shown: {},
  field: {'aria-label': name},
})
