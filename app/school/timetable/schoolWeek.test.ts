/*
 * Checks which weekdays a set of weekend days leaves, in what order they come, and which of them a
 * timetable opens at. Days are numbers from 0 for Sunday to 6 for Saturday.
 */
import {expect, test} from 'vitest'
import {indexOfTodayOrNext, schoolWeekDays, weekDaysForTimetable} from '#/school/timetable/schoolWeek'
import {initialSessionState} from '#/session/SessionState'

test.each([
  {weekend: [5, 6], week: [0, 1, 2, 3, 4]},
  {weekend: [0, 6], week: [1, 2, 3, 4, 5]},
  {weekend: [5], week: [6, 0, 1, 2, 3, 4]},
  {weekend: [], week: [6, 0, 1, 2, 3, 4, 5]},
  {weekend: [2], week: [6, 0, 1, 3, 4, 5]},
  {weekend: [0, 1, 2, 3, 4, 5, 6], week: []},
])('with the weekend on $weekend school is on $week', ({weekend, week}) => {
  expect(schoolWeekDays(weekend).map(({day}) => day)).toEqual(week)
})

test('a timetable without any school day shows the whole week', () => {
  const days = weekDaysForTimetable({...initialSessionState, weekendDays: [0, 1, 2, 3, 4, 5, 6]})
  expect(days.map(({name}) => name)).toEqual([
    'SATURDAY',
    'SUNDAY',
    'MONDAY',
    'TUESDAY',
    'WEDNESDAY',
    'THURSDAY',
    'FRIDAY',
  ])
})

// On day 5 the days 0 to 4 lie 2 to 6 days ahead, so the first wins. In the third row the week
// runs 6, 0, 4, 5, and day 4 is nearest. Without days the search finds nothing, and -1 is raised
// to 0.
test.each([
  {today: 2, weekend: [5, 6], index: 2},
  {today: 5, weekend: [5, 6], index: 0},
  {today: 2, weekend: [1, 2, 3], index: 2},
  {today: 2, weekend: [0, 1, 2, 3, 4, 5, 6], index: 0},
])(
  'on day $today, with the weekend on $weekend, the timetable opens at $index',
  ({today, weekend, index}) => {
    expect(indexOfTodayOrNext(schoolWeekDays(weekend), today)).toBe(index)
  },
)
