import type {
  StudentUpdateRequestFields,
  StudentUpdateRequestFieldsChanges,
} from '#/features/edit-requests/fragments.generated'
import type {StudentUpdateRequestReviewInputAmendments} from '#/features/edit-requests/operations.generated'
import {classNameOf} from '#/school/students/records'
import {fullNameOf} from '#/session/fullNameOf'
import type {TextKey, Texts} from '#/shell/texts/Texts'

/** A parent's request for changes of a child's record, field by field. */
export type StudentEditRequest = StudentUpdateRequestFields
export type StudentEditRequestChange = StudentUpdateRequestFieldsChanges

/** Never empty. */
export const editRequestName = ({student, student_user_id}: StudentEditRequest): string =>
  (student && fullNameOf(student.user)) || student_user_id

/** Empty without a class. */
export const editRequestPlace = ({student}: StudentEditRequest): string =>
  student ? classNameOf(student) : ''

/** Tells the changes of one request apart. */
export const changeKey = ({field, custom_field_id}: StudentEditRequestChange): string =>
  custom_field_id ? `custom_field:${custom_field_id}` : field

/** The record's value now: the school may have changed it since the parent asked. */
export function presentValue(
  {student}: StudentEditRequest,
  {field, custom_field_id, old_value}: StudentEditRequestChange,
): string | null {
  if (!student) return old_value
  if (custom_field_id)
    return student.custom_fields.find(own => own.field_id === custom_field_id)?.value ?? null
  const fields = {...student, avatar_file_id: student.user.avatar_file_id}
  return field in labels ? fields[field as 'address'] : old_value
}

const labels: {readonly [field: string]: TextKey} = {
  date_of_birth: 'Date of Birth',
  gender: 'Gender',
  nationality: 'Nationality',
  blood_type: 'Blood Type',
  medical_notes: 'Medical Notes',
  address: 'Address',
  building: 'Building',
  avatar_file_id: 'student.photo',
  father_first_name: 'student.fatherName',
  mother_first_name: 'student.motherName',
  mother_last_name: 'student.motherLastName',
}

/** The name of a field in the record; an unknown one keeps the server's word. */
export function editRequestFieldLabel(
  {field, custom_field_id, custom_field_name}: StudentEditRequestChange,
  {t}: Texts,
): string {
  if (custom_field_id || field === 'custom_field')
    return custom_field_name || t('studentEditReq.deletedField')
  return labels[field] ? t(labels[field]) : field
}

/** By `changeKey`: the office's values in place of the parent's. */
export type Corrections = {readonly [key: string]: string}

/** What will be written into the record; an empty text clears the field. */
export const proposedValue = (change: StudentEditRequestChange, corrections: Corrections): string =>
  corrections[changeKey(change)] ?? change.new_value ?? ''

/** The corrections that also hold for a newer request: those of fields for which the parent proposes the same value. */
export function stillMeant(
  corrections: Corrections,
  changes: readonly StudentEditRequestChange[],
  newer: readonly StudentEditRequestChange[],
): Corrections {
  const proposals = new Map(changes.map(change => [changeKey(change), change.new_value]))
  const same = newer.filter(change => proposals.get(changeKey(change)) === change.new_value).map(changeKey)
  return Object.fromEntries(Object.entries(corrections).filter(([key]) => same.includes(key)))
}

/** The office's corrections alone. A field that is to be cleared goes without a value. */
export function amendmentsOf(
  changes: readonly StudentEditRequestChange[],
  corrections: Corrections,
): readonly StudentUpdateRequestReviewInputAmendments[] {
  return changes.flatMap(change => {
    const value = proposedValue(change, corrections).trim()
    if (value === (change.new_value ?? '').trim()) return []
    const {custom_field_id} = change
    const field = custom_field_id ? {field: 'custom_field', custom_field_id} : {field: change.field}
    return value ? {...field, value} : field
  })
}
