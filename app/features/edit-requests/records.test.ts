import {expect, test} from 'vitest'
import {amendmentsOf, type StudentEditRequestChange} from '#/features/edit-requests/records'

const change = (field: string, new_value: string | null, custom_field_id: string | null = null) =>
  ({field, new_value, custom_field_id}) as StudentEditRequestChange

const changes = [
  change('address', 'دمشق'),
  change('building', null),
  change('custom_field', 'حمص', 'field-1'),
  change('custom_field', '2024-05-01', 'field-2'),
]

test.each([
  ['nothing was touched', {}, []],
  ['a value was typed and taken back', {address: 'دمشق ', building: ' '}, []],
  [
    'one own field of the school is corrected, and another cleared',
    {'custom_field:field-1': 'حماة', 'custom_field:field-2': ''},
    [
      {field: 'custom_field', custom_field_id: 'field-1', value: 'حماة'},
      {field: 'custom_field', custom_field_id: 'field-2'},
    ],
  ],
  [
    'what the parent would clear gets a value',
    {building: 'الشرقي', address: ' '},
    [{field: 'address'}, {field: 'building', value: 'الشرقي'}],
  ],
])('the office sends its corrections alone: %s', (_, corrections, amendments) => {
  expect(amendmentsOf(changes, corrections as Record<string, string>)).toEqual(amendments)
})
