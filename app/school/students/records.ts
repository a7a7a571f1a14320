import type {
  EmergencyContactFields,
  ParentStudentFields,
  StudentProfileFields,
} from '#/school/students/fragments.generated'
import type {
  StudentEnrollInputParents,
  StudentEnrollInputTuitionSelections,
} from '#/school/students/operations.generated'
import {fullNameOf} from '#/session/fullNameOf'
import {normalizePhoneNumber} from '#/session/phone'

/**
 * The server's records, under the names by which the screens know them. A student has two ids: `id` is that of the
 * profile, by which it is changed; `user_id` that of the person, by which all else belongs to the student.
 */
export type StudentSummary = StudentProfileFields
export type ParentLink = ParentStudentFields
export type EmergencyContactRecord = EmergencyContactFields

/** A parent of a student who is being enrolled: one whom the school knows by `parent_user_id`, or a new one. */
export type EnrollParentDraft = StudentEnrollInputParents
export type TuitionSelectionDraft = StudentEnrollInputTuitionSelections

/** A place on one of the school's bus trips. */
export interface StudentBusTrip {
  readonly templateId: string
  /** To school, and not home. */
  readonly isPickup: boolean
  readonly busId: string
  readonly busName: string
}

/** Never empty: a student without a name has a number. */
export const studentDisplayName = ({user, student_number, id}: StudentSummary): string =>
  fullNameOf(user) || student_number || id

/** Somebody without a name is called by the phone number. */
export const parentDisplayName = ({parent}: ParentLink): string =>
  fullNameOf(parent) || normalizePhoneNumber(parent.auth?.phone ?? '') || '—'

/** Also for a student whose record has only the section. */
export const gradeOf = ({grade, section}: Pick<StudentSummary, 'grade' | 'section'>) =>
  grade ?? section?.grade ?? null

interface InClass {
  readonly grade?: {readonly name: string} | null | undefined
  readonly section:
    | {readonly name: string; readonly grade?: {readonly name: string} | null | undefined}
    | null
    | undefined
}

/** `الصف الخامس — أ`; empty without a place. */
export const classNameOf = ({grade, section}: InClass): string =>
  [(grade ?? section?.grade)?.name, section?.name].filter(Boolean).join('\u00A0—\u00A0')

/** Tells students of one name apart: `10002 · الصف الخامس — أ`. */
export const studentDetail = (student: StudentSummary): string =>
  [student.student_number, classNameOf(student)].filter(Boolean).join(' · ')

/** A chosen student, who must not be mistaken for another one. */
export const chosenStudentLabel = (student: StudentSummary): string =>
  [studentDisplayName(student), studentDetail(student)].filter(Boolean).join(' · ')

/** The student whom a page is about. */
export type OfStudent = {
  readonly studentUserId: string
  readonly studentName?: string | undefined
}
