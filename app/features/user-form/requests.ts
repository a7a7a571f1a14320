import {changedFields} from '#/components/changedFields'
import type {TuitionTemplateInfo} from '#/features/fee-types/feeTypes'
import {tuitionSelectionsOf} from '#/features/user-form/fees'
import {enrollParentOf} from '#/features/user-form/parentDrafts'
import {
  emptyUserForm,
  ownField,
  ownFieldsOf,
  studentTextsBy,
  type UserFormState,
  userTextsBy,
} from '#/features/user-form/UserFormState'
import type {StudentEnrollInput, StudentUpdateInput} from '#/school/students/operations.generated'
import type {StudentSummary} from '#/school/students/records'
import type {SchoolUserCreateInput, SchoolUserUpdateInput} from '#/school/users/operations.generated'
import type {SchoolUserRecord} from '#/school/users/records'
import {normalizePhoneDigits, normalizePhoneNumber} from '#/session/phone'

/** All fields but `Others`, which are sent otherwise: one that joins the schema must stand here to compile. */
type AllOf<Fields, Others extends keyof Fields> = {
  readonly [Name in Exclude<keyof Fields, Others> as NonNullable<Fields[Name]> extends never
    ? never
    : Name]: unknown
}
type Home = `${'home' | 'return'}_${'latitude' | 'longitude'}`

const given = (text: string) => text.trim() || undefined

/** The request for a new member of the staff or a parent. */
export const newUserOf = (form: UserFormState): SchoolUserCreateInput => ({
  role: form.userType!,
  ...userTextsBy(name => form[name].trim()),
  phone: normalizePhoneDigits(form.phone),
  email: given(form.email),
  password: form.password || undefined,
  avatar_file_id: form.avatar_file_id,
})

interface EnrollmentTerms {
  readonly hasBuses: boolean
  /** Undefined when they could not be loaded: the server then adds the school's usual fees. */
  readonly feeTypes: readonly TuitionTemplateInfo[] | undefined
}

export const newStudentOf = (form: UserFormState, {hasBuses, feeTypes}: EnrollmentTerms) =>
  ({
    first_name: form.first_name.trim(),
    last_name: form.last_name.trim(),
    avatar_file_id: form.avatar_file_id,
    ...studentTextsBy(name => given(form[name])),
    date_of_birth: given(form.date_of_birth),
    gender: form.gender,
    custom_fields: ownFieldsOf(form)
      .filter(([, value]) => value.trim())
      .map(([field_id, value]) => ({field_id, value: value.trim()})),
    grade_id: form.grade?.id,
    section_id: form.section?.id,
    enrollment_term_id: form.enrollment_term_id,
    enrollment_date: given(form.enrollment_date),
    bus_enrollment: hasBuses ? form.busSubscription : undefined,
    tuition_selections: feeTypes && tuitionSelectionsOf(form, feeTypes),
    parents: form.parentDrafts.map(draft => enrollParentOf(form, draft)),
  }) satisfies StudentEnrollInput &
    AllOf<StudentEnrollInput, Home | 'student_number' | 'discount_amount' | 'first_payment_amount'>

/** The form's first state for an existing account. */
export const fillFormFromUser = (user: SchoolUserRecord): UserFormState => ({
  ...emptyUserForm,
  userType: user.role,
  avatar_file_id: user.avatar_file_id ?? undefined,
  ...userTextsBy(name => user[name] ?? ''),
  phone: normalizePhoneNumber(user.auth?.phone ?? ''),
  email: user.auth?.email ?? '',
})

export const fillFormFromStudentProfile = (student: StudentSummary): UserFormState => ({
  ...emptyUserForm,
  userType: 'STUDENT',
  avatar_file_id: student.user.avatar_file_id ?? undefined,
  first_name: student.user.first_name ?? '',
  last_name: student.user.last_name ?? '',
  ...({
    ...studentTextsBy(name => student[name] ?? ''),
    date_of_birth: student.date_of_birth ?? '',
    gender: student.gender ?? undefined,
  } satisfies AllOf<StudentInForm, 'grade' | 'section' | 'enrollment_date'>),
  ...Object.fromEntries(student.custom_fields.map(({field_id, value}) => [ownField(field_id), value])),
})

type StudentInForm = Pick<StudentSummary, keyof StudentSummary & keyof UserFormState>

/** The changes of an account; undefined without any. */
export function userChangesOf(
  user_id: string,
  opened: UserFormState,
  form: UserFormState,
): SchoolUserUpdateInput | undefined {
  const {avatar_file_id, email} = form
  const phone = normalizePhoneDigits(form.phone)
  const texts = userTextsBy(name => form[name])
  const changes = changedFields(opened, {...texts, email, phone, avatar_file_id})
  if (!changes) return undefined
  const isPhotoGone = 'avatar_file_id' in changes && !avatar_file_id
  return {user_id, ...changes, ...(isPhotoGone && {clear_avatar: true})}
}

/** The changes of a student's record; undefined without any. */
export function studentChangesOf(
  id: string,
  opened: UserFormState,
  form: UserFormState,
): StudentUpdateInput | undefined {
  const changes = changedFields(opened, {
    ...studentTextsBy(name => form[name]),
    gender: form.gender,
    date_of_birth: form.date_of_birth || null,
  } satisfies AllOf<
    StudentUpdateInput,
    | Home
    | 'id'
    | 'avatar_file_id'
    | 'clear_avatar'
    | 'custom_fields'
    | 'student_number'
    | 'is_active'
    | 'grade_id'
    | 'section_id'
  >)
  const custom_fields = ownFieldsOf(form)
    .filter(([fieldId, value]) => value.trim() !== (opened[ownField(fieldId)] ?? '').trim())
    .map(([field_id, value]) => ({field_id, value: given(value) ?? null}))
  if (!changes && custom_fields.length === 0) return undefined
  return {id, ...changes, ...(custom_fields.length > 0 && {custom_fields})}
}
