import type {AcademicYearInfo} from '#/school/academic/records'
import type {StudentEnrollmentFields} from '#/school/students/fragments.generated'
import {classNameOf} from '#/school/students/records'
import type {Texts} from '#/shell/texts/Texts'

/** A student's enrollment in a grade, in one subject, or for the bus. */
export type StudentEnrollmentInfo = StudentEnrollmentFields

/** An unknown mode counts as that of a grade, which every school has. */
export type EnrollmentMode = 'GRADE' | 'SUBJECT' | 'BUS'

export function modeOf({mode}: Pick<StudentEnrollmentInfo, 'mode'>): EnrollmentMode {
  if (mode === 'SUBJECT') return 'SUBJECT'
  return mode === 'BUS' ? 'BUS' : 'GRADE'
}

export function enrollmentTitle(enrollment: StudentEnrollmentInfo, {t}: Texts): string {
  const {grade, section, subject} = enrollment
  const mode = modeOf(enrollment)
  if (mode === 'BUS') return t('Transport')
  if (mode === 'SUBJECT') return subject?.name ?? t('Subject')
  return classNameOf({grade: grade ?? {name: t('Grade')}, section})
}

/** The student's grade by the enrollments of one year; none where only courses are taught. */
export const gradeIn = (enrollments: readonly StudentEnrollmentInfo[]) =>
  enrollments.find(one => modeOf(one) === 'GRADE')?.grade

export interface YearOfEnrollments {
  readonly id: string
  readonly name: string
  readonly is_current: boolean
  readonly enrollments: readonly StudentEnrollmentInfo[]
}

/** The present year first, then the others, the latest before the earliest. */
export function enrollmentsByYear(
  enrollments: readonly StudentEnrollmentInfo[],
): readonly YearOfEnrollments[] {
  const years = new Map(enrollments.map(({academic_year}) => [academic_year.id, academic_year]))
  return [...years.values()]
    .sort((one, other) =>
      one.is_current === other.is_current
        ? compare(other.name, one.name)
        : Number(other.is_current) - Number(one.is_current),
    )
    .map(year => ({...year, enrollments: enrollments.filter(one => one.academic_year.id === year.id)}))
}

/** The years in which a student can be enrolled: the present one first, then those that run or are to come. */
export const openYearsOf = (years: readonly AcademicYearInfo[], today: string): readonly AcademicYearInfo[] =>
  years
    .filter(({is_current, end_date}) => is_current || end_date.slice(0, 10) > today)
    .sort((one, other) => Number(other.is_current) - Number(one.is_current))

const compare = (one: string, other: string) => (one < other ? -1 : one > other ? 1 : 0)
