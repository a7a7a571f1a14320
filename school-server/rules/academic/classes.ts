import {by} from '../../service/lists'
import {invalid} from '../../service/refusals'
import type {School} from '../../service/School'
import type {AcademicYear, Section, StudentEnroll, StudentProfile} from '../../service/schema.generated'

/*
 * The classes of students in each year. The enrollments hold them for every year, a student's own record only for the
 * present one.
 */

type Place = Pick<StudentProfile, 'grade_id' | 'section_id'>

export type Student = Place & Pick<StudentProfile, 'user_id'>

/** Without an enrollment in that year, the student's grade and section are null. */
export function studentIn({StudentEnroll}: School, user_id: string, academic_year_id: string): Student {
  const enrolled = StudentEnroll.where({student_user_id: user_id, academic_year_id, mode: 'GRADE'})[0]
  return {user_id, grade_id: enrolled?.grade_id ?? null, section_id: enrolled?.section_id ?? null}
}

/** The students of a section, or of a grade in a year. */
export const studentsOf = (
  {StudentEnroll}: School,
  place: Partial<Place> & {readonly academic_year_id?: string},
): readonly Student[] =>
  StudentEnroll.where({...place, mode: 'GRADE'}).map(({student_user_id, grade_id, section_id}) => ({
    user_id: student_user_id,
    grade_id,
    section_id,
  }))

/** The active students of a class, or of the school; for an earlier year, those who were enrolled then. */
export const membersOf = (
  school: School,
  {
    grade_id = null,
    section_id = null,
    academic_year_id,
  }: Partial<Place> & {readonly academic_year_id: string},
): readonly Student[] =>
  academic_year_id === school.currentYear?.id
    ? school.StudentProfile.where({grade_id, section_id, is_active: true})
    : studentsOf(school, {grade_id, section_id, academic_year_id})

/** The year to which a day belongs: the present one, unless an earlier one was not over yet. */
export function yearOn({AcademicYear, currentYear}: School, day: string): AcademicYear | undefined {
  const until = AcademicYear.all.filter(({start_date}) => start_date <= (currentYear?.start_date ?? ''))
  return until.toSorted(by('start_date')).find(({end_date}) => day <= end_date) ?? currentYear
}

/** Puts a student into a class of a year. A class of the present year makes the student active again. */
export function enroll(
  school: School,
  student_user_id: string,
  {grade_id, section_id}: Place,
  academic_year_id = school.presentYear.id,
): StudentEnroll {
  const {StudentEnroll} = school
  const inYear = {student_user_id, academic_year_id, mode: 'GRADE'} as const
  const [known] = StudentEnroll.where(inYear)
  const enrollment = known
    ? StudentEnroll.change(known, {grade_id, section_id})
    : StudentEnroll.add({...inYear, grade_id, section_id})
  if (academic_year_id === school.currentYear?.id) {
    for (const student of school.StudentProfile.where({user_id: student_user_id}))
      school.StudentProfile.change(student, {grade_id, section_id, is_active: true})
  }
  return enrollment
}

export const enrollInSection = (school: School, student_user_id: string, section: Section) =>
  enroll(
    school,
    student_user_id,
    {grade_id: section.grade_id, section_id: section.id},
    section.academic_year_id,
  )

/**
 * Writes the classes of the new present year into the students' own records. Students of the last grade leave with
 * their year, unless they repeat it. Where the school goes back to that year, they are there again.
 */
export function tellClasses(school: School, academic_year_id: string) {
  const lastGrade = school.Grade.all.toSorted(by('order')).at(-1)
  const ofLastGrade = school.StudentEnroll.where({mode: 'GRADE', grade_id: lastGrade?.id})
  const leavers = new Set(ofLastGrade.map(({student_user_id}) => student_user_id))
  for (const student of school.StudentProfile.all) {
    const {grade_id, section_id} = studentIn(school, student.user_id, academic_year_id)
    const is_active = leavers.has(student.user_id) ? !!grade_id : student.is_active
    school.StudentProfile.change(student, {grade_id, section_id, is_active})
  }
}

/** Refuses a section of another year. */
export function sectionIn({Section}: School, section_id: string, academic_year_id: string): Section {
  const section = Section.get(section_id)
  if (section.academic_year_id === academic_year_id) return section
  throw invalid('section_id', {
    ar: 'هذه الشعبة من عام دراسي آخر. اختر شعبة من العام نفسه.',
    en: 'This section belongs to another academic year. Choose one of the same year.',
  })
}
