/*
 * Lists the additional fields of student profiles in their sort order, and gives a sample school
 * four such fields with values for the first of them.
 */
import {by} from '../lists'
import type {Rules} from '../Rules'

export const rules: Rules = {
  queries: {
    // The filter builds a new array, so sorting it does not reorder the school's own.
    studentCustomFieldList: ({school}, {include_inactive}) =>
      school.StudentCustomField.all
        .filter(field => include_inactive || field.is_active)
        .sort(by('sort_order')),
  },

  sample({full}, random) {
    const fields = (
      [
        ['مكان الولادة', 'TEXT'],
        ['تاريخ آخر لقاح', 'DATE'],
        ['ملاحظات الأهل', 'LONG_TEXT'],
        ['موعد المقابلة', 'DATETIME'],
      ] as const
    ).map(([name, field_type], index) =>
      full.StudentCustomField.add({name, field_type, sort_order: index + 1, is_active: true}),
    )
    // Only the first field gets values. Each value is stored with its field's id, name and type.
    const [{id: field_id, name, field_type}] = fields as [(typeof fields)[number]]
    for (const student of full.StudentProfile.all) {
      const value = random.pick(['دمشق', 'حمص', 'حلب', 'اللاذقية'])
      full.StudentProfile.change(student, {custom_fields: [{field_id, name, field_type, value}]})
    }
  },
}
