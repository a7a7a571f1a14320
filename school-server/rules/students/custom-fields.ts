import {by} from '../../service/lists'
import type {Rules} from '../../service/Rules'
import {conflict, filled, filledIfGiven} from '../../service/refusals'
import {reorder} from '../../service/reorder'
import type {School} from '../../service/School'
import type {StudentProfile} from '../../service/schema.generated'

export const rules: Rules = {
  queries: {
    studentCustomFieldList: ({school}, {include_inactive}) =>
      school.StudentCustomField.all
        .filter(field => include_inactive || field.is_active)
        .sort(by('sort_order')),
  },

  mutations: {
    studentCustomFieldCreate(call, {input}) {
      call.requirePermission('SCHOOL_SETTINGS')
      const {StudentCustomField} = call.school
      const name = filled('name', input.name)
      if (StudentCustomField.count({name}) > 0) throw conflict(knownName)
      if (StudentCustomField.size >= mostFields) throw conflict(enough)
      const last = Math.max(0, ...StudentCustomField.all.map(({sort_order}) => sort_order))
      return StudentCustomField.add({...input, name, sort_order: last + 1, is_active: true})
    },

    /** Students' records repeat the field's name, so it changes there too. */
    studentCustomFieldUpdate(call, {input}) {
      call.requirePermission('SCHOOL_SETTINGS')
      const {school} = call
      const field = school.StudentCustomField.get(input.id)
      const name = filledIfGiven('name', input.name)
      if (name) changeValues(school, field.id, value => ({...value, name}))
      return school.StudentCustomField.change(field, {...input, name})
    },

    studentCustomFieldReorder(call, {input}) {
      call.requirePermission('SCHOOL_SETTINGS')
      const {StudentCustomField} = call.school
      return reorder(StudentCustomField, StudentCustomField.all, input.ordered_ids)
    },

    /** Also removes the field's values from students' records. */
    studentCustomFieldDelete(call, {id}) {
      call.requirePermission('SCHOOL_SETTINGS')
      const {school} = call
      school.StudentCustomField.remove(school.StudentCustomField.get(id))
      changeValues(school, id, () => undefined)
      return true
    },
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
    const [{id: field_id, name, field_type}] = fields as [(typeof fields)[number]]
    for (const student of full.StudentProfile.all) {
      const value = random.pick(['دمشق', 'حمص', 'حلب', 'اللاذقية'])
      full.StudentProfile.change(student, {custom_fields: [{field_id, name, field_type, value}]})
    }
  },
}

const mostFields = 20
const knownName = {ar: 'في المدرسة حقل بهذا الاسم', en: 'The school has a field of this name'}
const enough = {ar: 'لا يمكن إضافة أكثر من 20 حقلاً', en: 'There can be no more than 20 fields'}

type Value = StudentProfile['custom_fields'][number]

function changeValues(
  {StudentProfile}: School,
  fieldId: string,
  change: (value: Value) => Value | undefined,
) {
  for (const student of StudentProfile.all) {
    if (!student.custom_fields.some(({field_id}) => field_id === fieldId)) continue
    const custom_fields = student.custom_fields.flatMap(value =>
      value.field_id === fieldId ? (change(value) ?? []) : value,
    )
    StudentProfile.change(student, {custom_fields})
  }
}
