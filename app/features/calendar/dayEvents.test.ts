import {describe, expect, test} from 'vitest'
import type {CalendarPost, HolidayInfo} from '#/features/calendar/CalendarBloc'
import {daysOfPage, pagesBetween} from '#/features/calendar/calendarPages'
import {eventsOnDay, marksOf} from '#/features/calendar/dayEvents'
import type {ScheduleSlotEntry} from '#/school/timetable/TimetableBloc'

const holiday = (start_date: string, end_date = start_date) => ({start_date, end_date}) as HolidayInfo
const post = (id: string, due_date: string, more: Partial<CalendarPost> = {}) =>
  ({id, due_date, type: 'ASSESSMENT', kind_is_exam: false, ...more}) as CalendarPost
const lesson = (day_of_week: string, slot_number: number) => ({day_of_week, slot_number}) as ScheduleSlotEntry

// 9 March 2025 is a Sunday.
const content = {
  weekendDays: [5, 6],
  year: {start_date: '2024-09-01', end_date: '2025-06-12T00:00:00Z'},
  holidays: [holiday('2025-03-10', '2025-03-12'), holiday('soon', '2025-03-13')],
  slots: [lesson('SUNDAY', 2), lesson('SUNDAY', 1), lesson('MONDAY', 1), lesson('FRIDAY', 1)],
  posts: [
    post('quiz', '2025-03-09', {start_time: '08:00'}),
    post('exam', '2025-03-09', {start_time: '10:00', kind_is_exam: true}),
    post('trip', '2025-03-14', {type: 'TRIP'}),
  ],
}

test.each([
  ['2025-03-09', ['schoolDay', 'exam', 'assessment']],
  ['2025-03-10', ['holiday']],
  ['2025-03-12', ['holiday']],
  ['2025-03-13', []],
  ['2025-03-14', ['announcement']],
  ['2025-06-09', ['schoolDay']],
  ['2025-06-15', []],
])('the marks of %s', (day, marks) => {
  expect(marksOf(eventsOnDay(day, content))).toEqual(marks)
})

test('a day lists its exams before other assessments, and its lessons by their number', () => {
  const {assessments, classes} = eventsOnDay('2025-03-09', content)
  expect(assessments.map(({id}) => id)).toEqual(['exam', 'quiz'])
  expect(classes.map(({slot_number}) => slot_number)).toEqual([1, 2])
})

test('only a weekend without a holiday is a day off', () => {
  const withHoliday = {...content, holidays: [holiday('2025-03-14')]}
  expect(eventsOnDay('2025-03-14', content).isDayOff).toBe(true)
  expect(eventsOnDay('2025-03-14', withHoliday).isDayOff).toBe(false)
  expect(eventsOnDay('2025-03-13', content).isDayOff).toBe(false)
})

describe('the pages of the grid', () => {
  test('a page holds whole weeks of the school', () => {
    expect(daysOfPage('week', '2025-03-12', 0)).toEqual(
      ['09', '10', '11', '12', '13', '14', '15'].map(day => `2025-03-${day}`),
    )
    const month = daysOfPage('month', '2025-03-12', 6)
    expect([month[0], month.at(-1)]).toEqual(['2025-03-01', '2025-04-11'])
  })

  test.each([
    ['week', '2025-03-08', '2025-03-09', 1],
    ['week', '2025-03-09', '2025-03-15', 0],
    ['week', '2025-10-20', '2025-11-03', 2],
    ['month', '2025-03-31', '2026-01-01', 10],
    ['month', '2025-03-31', '2025-02-01', -1],
  ] as const)('%s pages from %s to %s', (mode, one, other, pages) => {
    expect(pagesBetween(mode, one, other, 0)).toBe(pages)
  })
})
