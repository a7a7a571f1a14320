import type {School} from '../../service/School'
import type {StudentProfile, StudentUpdateInputCustomFields} from '../../service/schema.generated'

/** Changes some values and keeps the others. An empty value removes the one before. */
export function customValues(
  school: School,
  changes: readonly StudentUpdateInputCustomFields[],
  before: StudentProfile['custom_fields'] = [],
) {
  const kept = before.filter(({field_id}) => !changes.some(change => change.field_id === field_id))
  const given = changes.flatMap(({field_id, value}) => {
    const {name, field_type} = school.StudentCustomField.get(field_id)
    return value?.trim() ? {field_id, name, field_type, value} : []
  })
  return [...kept, ...given]
}
