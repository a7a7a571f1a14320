import {addDays, daysBetween} from '../Clock'
import {by} from '../lists'
import {makeCurrent} from '../makeCurrent'
import {placeStudent} from '../placeStudent'
import type {Rules} from '../Rules'
import {conflict, filled, invalid} from '../refusals'
import type {School} from '../School'
import type {
  AcademicYear,
  AcademicYearRolloverInput,
  Grade,
  Section,
  StudentProfile,
} from '../schema.generated'
import {addUsualFee} from '../usualFee'

/** From one school year into the next: its terms, sections, subjects and books are copied, and the students move up. */
export const rules: Rules = {
  queries: {
    academicYearRolloverPreview(call, {academic_year_id}) {
      call.requirePermission('SCHOOL_SETTINGS')
      const {school} = call
      const year = school.AcademicYear.get(academic_year_id)
      const grades = progression(school).map(([grade, next]) => ({
        grade,
        next_grade: next ?? null,
        student_count: enrolledIn(school, year, grade).length,
      }))
      const leaving = grades.filter(({next_grade}) => !next_grade)
      return {current_year: year, grades, graduating_count: leaving[0]?.student_count ?? 0}
    },
  },

  mutations: {
    academicYearRollover(call, {input}) {
      call.requirePermission('SCHOOL_SETTINGS')
      const {school} = call
      const from = school.AcademicYear.get(input.current_academic_year_id)
      if (!from.is_current) throw conflict(onlyTheCurrentYear)
      const to = school.AcademicYear.find(input.target_academic_year_id) ?? nextYear(school, from, input)
      copyStructure(school, from, to)
      moveStudentsUp(school, from, to)
      const [firstTerm] = [...school.Term.where({academic_year_id: to.id})].sort(by('start_date'))
      makeCurrent(school, to.id, firstTerm?.id)
      for (const grade of school.Grade.all) {
        if (school.TuitionTemplate.count({grade_id: grade.id, academic_year_id: to.id}) === 0)
          addUsualFee(school, grade)
      }
      return to
    },
  },
}

/** Each grade with the one after it. The last grade's students leave the school. */
function progression(school: School): [Grade, Grade | undefined][] {
  const grades = [...school.Grade.all].sort(by('order'))
  return grades.map((grade, index) => [grade, grades[index + 1]])
}

const enrolledIn = (school: School, year: AcademicYear, grade: Grade) =>
  school.StudentEnroll.where({grade_id: grade.id, academic_year_id: year.id, mode: 'GRADE'})

/** The one that the school has planned under this name, else a new one. */
function nextYear(
  school: School,
  from: AcademicYear,
  {name, start_date, end_date}: AcademicYearRolloverInput,
) {
  const start = start_date || addDays(from.start_date, 365)
  const end = end_date || addDays(from.end_date, 365)
  if (end < start)
    throw invalid('end_date', {ar: 'تاريخ النهاية قبل البداية', en: 'The end date is before the start date'})
  const year = {name: filled('name', name), start_date: start, end_date: end}
  const planned = school.AcademicYear.where({name: year.name}).find(one => one.start_date > from.start_date)
  return planned ? school.AcademicYear.change(planned, year) : school.AcademicYear.add(year)
}

function copyStructure(school: School, from: AcademicYear, to: AcademicYear) {
  const shift = daysBetween(from.start_date, to.start_date)
  // The new year may be shorter than the one before.
  const later = (date: string) => [addDays(date, shift), to.end_date].sort()[0]!
  const academic_year_id = to.id
  const newTermIds = new Map<string, string>()
  const knownTerms = school.Term.where({academic_year_id})
  for (const {id, semester, start_date, end_date} of school.Term.where({academic_year_id: from.id})) {
    const term =
      knownTerms.find(known => known.semester === semester) ??
      school.Term.add({
        semester,
        academic_year_id,
        start_date: later(start_date),
        end_date: later(end_date),
      })
    newTermIds.set(id, term.id)
  }
  if (school.Section.count({academic_year_id}) === 0) {
    for (const section of school.Section.where({academic_year_id: from.id})) {
      school.Section.add({...section, id: undefined, academic_year_id})
    }
  }
  if (school.Subject.count({academic_year_id}) === 0) {
    for (const subject of school.Subject.where({academic_year_id: from.id})) {
      const term_ids = subject.term_ids.flatMap(id => newTermIds.get(id) ?? [])
      const {id: subject_id} = school.Subject.add({...subject, id: undefined, academic_year_id, term_ids})
      for (const book of school.SubjectBook.where({subject_id: subject.id})) {
        school.SubjectBook.add({...book, id: undefined, subject_id})
      }
    }
  }
}

function moveStudentsUp(school: School, from: AcademicYear, to: AcademicYear) {
  // Read first, changed afterwards: nobody moves up twice.
  const moves = progression(school).map(([grade, next]) => ({
    next,
    enrolled: enrolledIn(school, from, grade),
  }))
  for (const {next, enrolled} of moves) {
    const sections = next ? school.Section.where({grade_id: next.id, academic_year_id: to.id}) : []
    for (const {student_user_id, section} of enrolled) {
      const student = school.StudentProfile.where({user_id: student_user_id})[0]
      if (!student) continue
      if (!next) {
        leaveSchool(school, student)
        continue
      }
      const newSection =
        section && (sections.find(({name}) => name === section.name) ?? emptiest(school, sections))
      if (newSection) placeStudent(school, student, newSection, to)
      else {
        school.StudentProfile.change(student, {section_id: null, grade_id: next.id})
        const enrollment = {student_user_id, academic_year_id: to.id, mode: 'GRADE'} as const
        school.StudentEnroll.removeWhere(enrollment)
        school.StudentEnroll.add({...enrollment, grade_id: next.id})
      }
      keepOnBus(school, student_user_id, from, to)
    }
  }
}

/** For those whose section has none of its name in the next grade. */
const emptiest = ({StudentProfile}: School, sections: readonly Section[]): Section | undefined => {
  const size = ({id}: Section) => StudentProfile.count({section_id: id})
  return [...sections].sort((one, other) => size(one) - size(other))[0]
}

function leaveSchool({StudentProfile, BusStudent}: School, student: StudentProfile) {
  StudentProfile.change(student, {section_id: null, grade_id: null, is_active: false})
  BusStudent.removeWhere({student_user_id: student.user_id})
}

/** Whoever rode the bus goes on riding it. */
function keepOnBus({StudentEnroll}: School, student_user_id: string, from: AcademicYear, to: AcademicYear) {
  const ofYear = ({id}: AcademicYear) => ({mode: 'BUS', student_user_id, academic_year_id: id}) as const
  if (StudentEnroll.count(ofYear(from)) > 0 && StudentEnroll.count(ofYear(to)) === 0)
    StudentEnroll.add(ofYear(to))
}

const onlyTheCurrentYear = {
  ar: 'لا يبدأ الانتقال إلى عام جديد إلا من العام الدراسي الحالي.',
  en: 'Only the current academic year can be rolled over.',
}
