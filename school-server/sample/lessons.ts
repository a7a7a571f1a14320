import {weekdayOf} from '../service/Clock'
import type {School} from '../service/School'
import type {DayOfWeek, Grade, Subject, Term, User} from '../service/schema.generated'
import {addStaff} from './people'
import type {Random} from './Random'
import {termsOf} from './years'

/** The courses of every grade: one subject for the whole year, or one for each term. */
const courses = [
  ['اللغة العربية'],
  ['الرياضيات'],
  ['اللغة الإنكليزية'],
  ['العلوم'],
  ['التربية الدينية'],
  ['الدراسات الاجتماعية'],
  ['التربية الفنية', 'الموسيقا'],
  ['المعلوماتية'],
  ['التربية الرياضية'],
] as const

const mathematics = 1

const weekdays: readonly DayOfWeek[] = [
  'SUNDAY',
  'MONDAY',
  'TUESDAY',
  'WEDNESDAY',
  'THURSDAY',
  'FRIDAY',
  'SATURDAY',
]

const periods = [
  {number: 1, start_time: '08:00', end_time: '08:45'},
  {number: 2, start_time: '08:50', end_time: '09:35'},
  {number: 3, start_time: '09:40', end_time: '10:25'},
  {number: 4, start_time: '10:50', end_time: '11:35'},
  {number: 5, start_time: '11:40', end_time: '12:25'},
  {number: 6, start_time: '12:30', end_time: '13:15'},
  {number: 7, start_time: '13:20', end_time: '14:05'},
]

/**
 * Subjects, teachers and both terms' timetables.
 *
 * Section number i has course number i + lesson, so nine neighbouring sections never have the same course at once,
 * and one teacher can teach it in all nine. Each demonstration teacher takes mathematics over in two sections.
 */
export function addLessons(school: School, random: Random, demoTeachers: readonly User[]) {
  school.School.change(school.settings, {period_schedule: {periods, day_overrides: []}})
  const year = school.currentYear!
  const terms = termsOf(school, year)
  const days = schoolDays(school)
  const subjects = new Map(school.Grade.all.map(grade => [grade.id, addSubjects(school, grade, terms)]))
  let teachers: User[] = []

  for (const [index, section] of school.Section.where({academic_year_id: year.id}).entries()) {
    if (index % courses.length === 0) teachers = courses.map(() => addStaff(school, random, 'TEACHER'))
    const taughtBy = teachers.with(
      mathematics,
      demoTeachers[Math.floor(index / 2) - 1] ?? teachers[mathematics]!,
    )
    const taught = subjects.get(section.grade_id)!

    for (const [course, courseSubjects] of taught.entries()) {
      for (const {id: subject_id} of courseSubjects) {
        const teacher_user_id = taughtBy[course]!.id
        const place = {section_id: section.id, academic_year_id: year.id}
        school.TeacherAssignment.add({...place, subject_id, teacher_user_id})
      }
    }
    for (const [termIndex, term] of terms.entries()) {
      for (let lesson = 0; lesson < days.length * periods.length; lesson++) {
        const course = (index + lesson) % courses.length
        const {number, ...times} = periods[lesson % periods.length]!
        school.ScheduleSlot.add({
          section_id: section.id,
          term_id: term.id,
          subject_id: (taught[course]![termIndex] ?? taught[course]![0]!).id,
          teacher_user_id: taughtBy[course]!.id,
          day_of_week: days[Math.floor(lesson / periods.length)]!,
          slot_number: number,
          ...times,
        })
      }
    }
  }
}

function addSubjects(school: School, grade: Grade, terms: readonly Term[]): Subject[][] {
  return courses.map(names =>
    names.map((name, index) =>
      school.Subject.add({
        name,
        grade_id: grade.id,
        academic_year_id: terms[0]!.academic_year_id,
        term_ids: names.length === 1 ? terms.map(term => term.id) : [terms[index]!.id],
        is_whole_year: names.length === 1,
        grading_method: 'NUMERIC',
        max_grade: 100,
        passing_grade: 50,
        sessions_per_week: 4,
        is_active: true,
      }),
    ),
  )
}

/** The school week, starting so that today is its third day, on which both demonstration teachers have lessons. */
function schoolDays(school: School): DayOfWeek[] {
  const today = weekdayOf(school.today)
  const weekend = school.settings.weekend_days ?? []
  const fromToday = weekdays.map((_, index) => (today + index) % 7).filter(day => !weekend.includes(day))
  return [...fromToday.slice(-2), ...fromToday.slice(0, -2)].map(day => weekdays[day]!)
}
