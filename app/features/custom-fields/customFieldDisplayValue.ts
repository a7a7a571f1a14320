import type {StudentCustomFieldType} from '#/api/types.generated'

interface CustomFieldValue {
  readonly field_type: StudentCustomFieldType
  readonly value: string
}

/** A value as people read it: `2024-05-01  08:30` for `2024-05-01T08:30:00`. */
export function customFieldDisplayValue({field_type, value}: CustomFieldValue): string {
  const end = value.indexOf('T')
  return field_type === 'DATETIME' && end > 0
    ? `${value.slice(0, end)}  ${value.slice(end + 1, end + 6)}`
    : value
}
