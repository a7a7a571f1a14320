import type {School} from './School'
import type {AcademicYear, Section, StudentProfile} from './schema.generated'

/** Puts a student into a section of the year, in the record and in the year's enrollment alike. */
export function placeStudent(
  school: School,
  student: StudentProfile,
  section: Section,
  year = school.currentYear,
) {
  school.StudentProfile.change(student, {section_id: section.id, grade_id: section.grade_id})
  if (year) enroll(school, student.user_id, section, year)
}

export function enroll(school: School, student_user_id: string, section: Section, year: AcademicYear) {
  const place = {grade_id: section.grade_id, section_id: section.id}
  const enrolled = school.StudentEnroll.where({student_user_id, academic_year_id: year.id, mode: 'GRADE'})[0]
  if (enrolled) return school.StudentEnroll.change(enrolled, place)
  return school.StudentEnroll.add({mode: 'GRADE', student_user_id, academic_year_id: year.id, ...place})
}
