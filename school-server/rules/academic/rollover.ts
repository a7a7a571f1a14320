import {addDays, daysBetween} from '../../service/Clock'
import {by} from '../../service/lists'
import type {Rules} from '../../service/Rules'
import {conflict, filled, invalid} from '../../service/refusals'
import type {School} from '../../service/School'
import type {AcademicYear, AcademicYearRolloverInput, Grade, Subject} from '../../service/schema.generated'
import {searchKey} from '../../service/text'
import {redirectPlanned} from '../announcements/postAudience'
import {handOnTickets} from '../messages/ticketMembers'
import {enroll, studentIn, studentsOf} from './classes'
import {makeCurrent, tellOfTerm} from './makeCurrent'
import {checkDates} from './times'

/** From one school year into the next: its terms, sections, subjects, books and fees are copied, and the students move up. */
export const rules: Rules = {
  queries: {
    academicYearRolloverPreview(call, {academic_year_id}) {
      call.requirePermission('SCHOOL_SETTINGS')
      const {school} = call
      const year = school.AcademicYear.get(academic_year_id)
      const grades = progression(school).map(([grade, next]) => ({
        grade,
        next_grade: next ?? null,
        student_count: studentsOf(school, {grade_id: grade.id, academic_year_id: year.id}).length,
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
      const [firstTerm] = [...school.Term.where({academic_year_id: to.id})].sort(by('start_date'))
      handOnTickets(school, () => {
        makeCurrent(school, to.id, firstTerm?.id)
        moveStudentsUp(school, from, to)
        followStudents(school, from, to)
      })
      tellOfTerm(call)
      return to
    },
  },
}

/** Each grade with the one after it. The last grade's students leave the school. */
function progression(school: School): [Grade, Grade | undefined][] {
  const grades = [...school.Grade.all].sort(by('order'))
  return grades.map((grade, index) => [grade, grades[index + 1]])
}

/** The next year, if the school has planned it already, else a new one. */
function nextYear(
  school: School,
  from: AcademicYear,
  {name, start_date, end_date}: AcademicYearRolloverInput,
) {
  const start = start_date || addDays(from.start_date, 365)
  const end = end_date || addDays(from.end_date, 365)
  checkDates(start, end)
  const year = {name: filled('name', name), start_date: start, end_date: end}
  const hasName = (one: AcademicYear) => searchKey(one.name) === searchKey(year.name)
  const planned = school.AcademicYear.all.find(
    one =>
      one.start_date > from.start_date && (hasName(one) || (one.start_date <= end && start <= one.end_date)),
  )
  if (school.AcademicYear.all.some(one => one !== planned && hasName(one))) throw invalid('name', nameIsTaken)
  if (!planned) return school.AcademicYear.add(year)
  const moved = dayIn(year, planned)
  for (const term of school.Term.where({academic_year_id: planned.id}))
    school.Term.change(term, {start_date: moved(term.start_date), end_date: moved(term.end_date)})
  return school.AcademicYear.change(planned, year)
}

type Dates = Pick<AcademicYear, 'start_date' | 'end_date'>

/** Translates days of one year into another. The years may differ in length: the last day stays the last. */
function dayIn(year: Dates, other: Dates): (date: string) => string {
  const {start_date} = other
  const stretch = daysBetween(year.start_date, year.end_date) / daysBetween(start_date, other.end_date) || 1
  return date => addDays(year.start_date, Math.round(daysBetween(start_date, date) * stretch))
}

function copyStructure(school: School, from: AcademicYear, to: AcademicYear) {
  const later = dayIn(to, from)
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
  if (school.TuitionTemplate.count({academic_year_id}) === 0) {
    for (const fee of school.TuitionTemplate.where({academic_year_id: from.id, is_active: true})) {
      const course = fee.subject && sameSubject(school, fee.subject, to)
      // Without its course, a course's fee would be for everybody.
      if (fee.subject && !course) continue
      school.TuitionTemplate.add({
        ...{...fee, id: undefined, academic_year_id, subject_id: course?.id ?? null},
        term_id: newTermIds.get(fee.term_id!) ?? null,
        installments: fee.installments.map(one => ({...one, due_date: later(one.due_date)})),
      })
    }
  }
}

/** Finds a subject by its name in another year, since every year has subjects of its own. */
const sameSubject = ({Subject}: School, {name, grade_id}: Subject, {id: academic_year_id}: AcademicYear) =>
  Subject.where({academic_year_id, grade_id}).find(one => searchKey(one.name) === searchKey(name))

/** Students who have a class in the new year keep it: so the office can plan who repeats a grade. */
function moveStudentsUp(school: School, from: AcademicYear, to: AcademicYear) {
  const nextGrades = new Map(progression(school).map(([grade, next]) => [grade.id, next?.id]))
  const enrolled = [from, to].flatMap(({id}) => studentsOf(school, {academic_year_id: id}))
  const withGrade = enrolled.filter(({grade_id}) => grade_id)
  for (const user_id of new Set(withGrade.map(student => student.user_id))) {
    const before = studentIn(school, user_id, from.id)
    const planned = studentIn(school, user_id, to.id)
    const grade_id = planned.grade_id ?? nextGrades.get(before.grade_id!)
    if (!grade_id) continue
    // Students of a grade without sections get no section in the next grade either.
    const hasSection = before.section_id || !before.grade_id
    const section_id =
      planned.section_id ?? (hasSection ? sectionAfter(school, before.section_id, grade_id, to) : null)
    enroll(school, user_id, {grade_id, section_id}, to.id)
    keepOnBus(school, user_id, from, to)
  }
  // Students who have left, now or during the year, give up their places on the bus.
  for (const {user_id} of school.StudentProfile.where({is_active: false}))
    school.BusStudent.removeWhere({student_user_id: user_id})
}

/** The supervisors of a section, and the announcements planned for it, follow its students. */
function followStudents(school: School, from: AcademicYear, to: AcademicYear) {
  const nextGrades = new Map(progression(school).map(([grade, next]) => [grade.id, next]))
  for (const section of school.Section.where({academic_year_id: from.id})) {
    const grade = nextGrades.get(section.grade_id)
    const section_id = grade && sectionAfter(school, section.id, grade.id, to)
    for (const tie of school.UserRole.where({section_id: section.id}))
      school.UserRole.change(tie, {section_id})
    if (section_id) redirectPlanned(school, section.id, section_id)
  }
}

/** The section of the same name, or else the emptiest. */
function sectionAfter(school: School, section_id: string | null, grade_id: string, to: AcademicYear) {
  const sections = school.Section.where({grade_id, academic_year_id: to.id})
  const same = sections.find(({name}) => name === school.Section.find(section_id)?.name)
  const emptiest = () => sections.toSorted((one, other) => one.student_count - other.student_count)[0]
  return (same ?? emptiest())?.id ?? null
}

/** Students who rode the bus go on riding it. */
function keepOnBus({StudentEnroll}: School, student_user_id: string, from: AcademicYear, to: AcademicYear) {
  const ofYear = ({id}: AcademicYear) => ({mode: 'BUS', student_user_id, academic_year_id: id}) as const
  if (StudentEnroll.count(ofYear(from)) > 0 && StudentEnroll.count(ofYear(to)) === 0)
    StudentEnroll.add(ofYear(to))
}

const nameIsTaken = {
  ar: 'لدى المدرسة عام دراسي بهذا الاسم. اكتب اسماً آخر.',
  en: 'The school has an academic year with this name already. Choose another name.',
}

const onlyTheCurrentYear = {
  ar: 'لا يبدأ الانتقال إلى عام جديد إلا من العام الدراسي الحالي.',
  en: 'Only the current academic year can be rolled over.',
}
