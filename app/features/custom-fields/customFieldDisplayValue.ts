import type {StudentCustomFieldType} from '#/api/types.generated'

interface CustomFieldValue {
  readonly field_type: StudentCustomFieldType
  readonly value: string
}

/** The two halves of a value such as `2024-05-01T08:30:00`, whose time is read to the minute. */
export function dayAndTimeIn(value: string): {readonly day: string; readonly time: string} {
  const [day = '', time = ''] = value.split('T', 2)
  return {day, time: time.slice(0, 5)}
}

/** A value as people read it: `2024-05-01  08:30`. */
export function customFieldDisplayValue({field_type, value}: CustomFieldValue): string {
  const {day, time} = dayAndTimeIn(value)
  return field_type === 'DATETIME' && day && time ? `${day}  ${time}` : value
}
