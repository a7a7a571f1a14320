import {invalid} from '../../service/refusals'
import type {School} from '../../service/School'
import type {
  Assessment,
  AssessmentSeries,
  AssessmentSeriesSessionStudent,
} from '../../service/schema.generated'
import {studentsOf} from '../academic/classes'
import {byName} from '../people/fullNameOf'
import {checkMaxScore} from './checkAssessment'

interface SessionPlace {
  readonly series_id: string
  readonly section_id: string
  readonly date: string
}

/** The session of a day; there is none before its first mark. */
export const occurrenceOn = (
  {Assessment}: School,
  {series_id, section_id, date}: SessionPlace,
): Assessment | undefined => Assessment.where({series_id, section_id, occurrence_date: date})[0]

/** The session of a day, begun if need be. It keeps the maximum that the series has on that day. */
export function beginOccurrence(school: School, place: SessionPlace): Assessment {
  const {series_id, section_id, date} = place
  const {name, subject_id, term_id, assessment_category_id, max_score, weight_percent} =
    school.AssessmentSeries.get(series_id)
  return (
    occurrenceOn(school, place) ??
    school.Assessment.add({
      name,
      subject_id,
      term_id,
      assessment_category_id,
      max_score: checkMaxScore(max_score || 100),
      weight_percent,
      series_id,
      section_id,
      occurrence_date: date,
    })
  )
}

/** Refuses days outside the term, and days to come. */
export function checkSessionDay(school: School, {term_id}: AssessmentSeries, date: string): string {
  const term = school.Term.get(term_id)
  if (date <= school.today && date >= term.start_date && date <= term.end_date) return date
  throw invalid('date', {ar: 'هذا اليوم ليس من أيام الفصل الماضية', en: 'This is no past day of the term'})
}

/**
 * The students of a session: the section by name, and then those who have left it with marks. It is the turn of
 * students with the fewest marks on other days, and among these of those whose last mark is the oldest.
 */
export function rosterOf(school: School, series: AssessmentSeries, {section_id, date}: SessionPlace) {
  const sessions = school.Assessment.where({series_id: series.id, section_id})
  const students = studentsOf(school, {section_id}).map(({user_id}) => school.User.get(user_id))
  const marks = sessions.flatMap(session =>
    school.StudentGrade.where({assessment_id: session.id}).map(grade => ({grade, session})),
  )
  const gone = marks.map(({grade}) => grade.student).filter(student => !students.includes(student))
  const roster = [...students.sort(byName), ...[...new Set(gone)].sort(byName)].map(student => {
    const own = marks.filter(({grade}) => grade.student_user_id === student.id)
    const days = own.map(({session}) => session.occurrence_date!).sort()
    const earlier = days.filter(day => day !== date)
    const shares = own.flatMap(({grade, session}) =>
      grade.numeric_score === null ? [] : (grade.numeric_score / session.max_score) * 100,
    )
    return {
      student,
      student_user_id: student.id,
      in_section: students.includes(student),
      marked_on_date: days.includes(date),
      last_marked_on: days.at(-1) ?? null,
      marked_count: days.filter(day => day === date).length,
      total_marked_count: days.length,
      average_percentage:
        shares.length > 0 ? shares.reduce((sum, share) => sum + share, 0) / shares.length : null,
      waiting: [earlier.length, earlier.at(-1) ?? ''] as const,
    }
  })
  const present = roster.filter(({in_section}) => in_section)
  const turn_size = Math.min(series.rotation_size ?? present.length, present.length)
  const turn = new Set([...present].sort(longestWaiting).slice(0, turn_size))
  return {
    turn_size,
    roster: roster.map((row): AssessmentSeriesSessionStudent => ({...row, in_turn: turn.has(row)})),
  }
}

interface Waiting {
  /** How often the student was marked, and when last. */
  readonly waiting: readonly [number, string]
}

const longestWaiting = ({waiting: [count, last]}: Waiting, {waiting: [otherCount, otherLast]}: Waiting) =>
  count - otherCount || (last === otherLast ? 0 : last < otherLast ? -1 : 1)
