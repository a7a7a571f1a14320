import {parseIsoDate} from '#/components/format/dates'
import type {CalendarPost, HolidayInfo} from '#/features/calendar/CalendarBloc'
import {coversDay} from '#/school/academic/coversDay'
import {weekdayNames} from '#/school/timetable/schoolWeek'
import type {ScheduleSlotEntry} from '#/school/timetable/TimetableBloc'
import type {SessionState} from '#/session/SessionState'

/* The entries of one day of the calendar. Days are ISO texts. */

/** The marks under a day, in the order of its dots. */
export const dayMarks = ['holiday', 'schoolDay', 'exam', 'assessment', 'announcement'] as const
export type DayMark = (typeof dayMarks)[number]

export interface CalendarContent {
  readonly holidays: readonly HolidayInfo[]
  readonly posts: readonly CalendarPost[]
  /** The lessons of the week on the page. */
  readonly slots: readonly ScheduleSlotEntry[]
  /** The year of these lessons, once it is known. */
  readonly year: SessionState['currentAcademicYear']
  /** 0 is Sunday. */
  readonly weekendDays: readonly number[]
}

export interface DayEvents {
  readonly holidays: readonly HolidayInfo[]
  /** Exams first, then by the hour. */
  readonly assessments: readonly CalendarPost[]
  readonly announcements: readonly CalendarPost[]
  /** None on a holiday, at the weekend, or before or after the year. */
  readonly classes: readonly ScheduleSlotEntry[]
  /** A weekend, and no holiday. */
  readonly isDayOff: boolean
}

export const isAssessment = ({type}: CalendarPost): boolean => type === 'ASSESSMENT'
export const isExam = (post: CalendarPost): boolean => isAssessment(post) && post.kind_is_exam === true

export const markOf = (post: CalendarPost): DayMark =>
  isExam(post) ? 'exam' : isAssessment(post) ? 'assessment' : 'announcement'

/** A holiday whose dates cannot be read is on no day. */
export const holidaysOnDay = <Holiday extends Pick<HolidayInfo, 'start_date' | 'end_date'>>(
  day: string,
  holidays: readonly Holiday[],
): readonly Holiday[] =>
  holidays.filter(
    holiday => coversDay(holiday, day) && [holiday.start_date, holiday.end_date].every(parseIsoDate),
  )

export function eventsOnDay(day: string, content: CalendarContent): DayEvents {
  const {holidays, posts, slots, year, weekendDays} = content
  const weekday = parseIsoDate(day)!.getDay()
  const ofDay = holidaysOnDay(day, holidays)
  const due = posts.filter(post => post.due_date === day)
  const isWeekend = weekendDays.includes(weekday)
  const hasClasses = ofDay.length === 0 && !isWeekend && (!year || coversDay(year, day))
  const classes = slots.filter(slot => hasClasses && slot.day_of_week === weekdayNames[weekday])
  return {
    holidays: ofDay,
    assessments: due.filter(isAssessment).sort(examsFirst),
    announcements: due.filter(post => !isAssessment(post)),
    classes: classes.sort((one, other) => one.slot_number - other.slot_number),
    isDayOff: isWeekend && ofDay.length === 0,
  }
}

const examsFirst = (one: CalendarPost, other: CalendarPost): number =>
  Number(isExam(other)) - Number(isExam(one)) || (one.start_time ?? '').localeCompare(other.start_time ?? '')

export function marksOf({holidays, assessments, announcements, classes}: DayEvents): readonly DayMark[] {
  const found = new Set<DayMark>([...assessments, ...announcements].map(markOf))
  if (holidays.length > 0) found.add('holiday')
  if (classes.length > 0) found.add('schoolDay')
  return dayMarks.filter(mark => found.has(mark))
}
