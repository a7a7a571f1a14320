import {isolatedText} from '#/components/format/isolatedText'
import type {AbsenceExcuseFields} from '#/features/excuses/fragments.generated'
import {classNameOf} from '#/school/students/records'
import {fullNameOf} from '#/session/fullNameOf'
import type {Texts} from '#/shell/texts/Texts'

/** A parent's excuse for days on which a child was or will be absent. */
export type AbsenceExcuse = AbsenceExcuseFields

/** Never empty. */
export const excuseDisplayName = ({student, student_user_id, id}: AbsenceExcuse): string =>
  fullNameOf(student) || student_user_id || id

/** The child's class, as far as it is known. */
export const excuseClassName = ({student}: AbsenceExcuse): string =>
  student.student_profile ? classNameOf(student.student_profile) : ''

/** One day, or the first and the last. */
export function dateRangeText(
  {date_from, date_to, attendance}: Pick<AbsenceExcuse, 'date_from' | 'date_to' | 'attendance'>,
  texts: Texts,
): string | undefined {
  const from = date_from || attendance?.date
  const to = date_to || from
  if (!from || !to) return undefined
  // Between Arabic words a bare date would be shown back to front.
  const days = {from: isolatedText(from), to: isolatedText(to)}
  return from === to ? days.from : texts.t('attendance.excuseDays', days)
}
