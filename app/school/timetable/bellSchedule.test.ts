/*
 * Checks how a school day's periods are validated, sorted, looked up by weekday, continued and
 * described in words. Most cases are written as compact time texts, which `day` turns into periods
 * numbered from 1, while problems count their `index` from 0.
 */
import {expect, test} from 'vitest'
import {
  type BellPeriod,
  emptyBellSchedule,
  parseBellSchedule,
  periodByNumber,
  periodProblemText,
  suggestNextPeriod,
  validatePeriods,
} from '#/school/timetable/bellSchedule'
import {textsOf} from '#/shell/texts/Texts'
import en from '../../../assets/language/en.json'

/** '08:00-08:45 08:50-09:35', numbered as they come. */
const day = (text: string): BellPeriod[] =>
  text.split(' ').map((times, index) => {
    const [start_time = '', end_time = ''] = times.split('-')
    return {number: index + 1, start_time, end_time}
  })
/**
 * One-minute periods back to back from 08:10; the 21st is 08:30-08:31, so the times stay valid and
 * only the count can fail.
 */
const manyPeriods = (count: number) =>
  day(Array.from({length: count}, (_, index) => `08:${index + 10}-08:${index + 11}`).join(' '))

// Touching periods are allowed. 7:30 fails for its missing leading zero, and 24:00 because hours
// end at 23.
test.each([
  [day('08:00-08:45 08:45-09:30'), undefined],
  [day('08:00-08:45 08:40-09:20'), {kind: 'overlap', index: 1}],
  [day('09:00-09:00'), {kind: 'endNotAfterStart', index: 0}],
  [day('7:30-08:15'), {kind: 'badStart', index: 0}],
  [day('07:30-24:00'), {kind: 'badEnd', index: 0}],
  [manyPeriods(20), undefined],
  [manyPeriods(21), {kind: 'tooMany'}],
  [[], {kind: 'empty'}],
])('the day %j: %j', (periods, problem) => {
  expect(validatePeriods(periods)).toEqual(problem)
})

test('a schedule is put in order; one that a day could not follow counts for none', () => {
  const [first, second] = day('08:00-08:45 08:50-09:35') as [BellPeriod, BellPeriod]
  const friday = {day_of_week: 'FRIDAY' as const, periods: [{...first, end_time: '08:30'}]}
  const schedule = parseBellSchedule({periods: [second, first], day_overrides: [friday]})
  expect(schedule.periods).toEqual([first, second])
  expect(periodByNumber(schedule, 'FRIDAY', 1)?.end_time).toBe('08:30')
  expect(periodByNumber(schedule, 'MONDAY', 1)?.end_time).toBe('08:45')

  const withEmptyDay = {periods: [first], day_overrides: [{day_of_week: 'FRIDAY' as const, periods: []}]}
  // One empty override makes the whole schedule faulty, so the good general periods are dropped
  // too.
  expect(parseBellSchedule(withEmptyDay)).toEqual(emptyBellSchedule)
  expect(parseBellSchedule(withEmptyDay, {isChecked: false})).toEqual(withEmptyDay)
})

// A break of 10 and a length of 45 minutes lead from 09:40 to 09:50-10:35. After 23:50, the usual
// 5 and another 50 minutes would pass midnight.
test.each([
  ['08:00-08:45 08:55-09:40', '09:50-10:35'],
  ['08:00-08:45', '08:50-09:35'],
  ['23:00-23:50', undefined],
  ['08:45-08:00', undefined],
])('after %s comes %s', (periods, next) => {
  // `day` numbers a lone period 1, so the expected number is set from the count.
  expect(suggestNextPeriod(day(periods))).toEqual(next && {...day(next)[0], number: day(periods).length + 1})
})

test('a problem names its period, and the weekday where that has its own', () => {
  const texts = textsOf('en', en)
  const problem = {kind: 'overlap', index: 1} as const
  expect(periodProblemText(problem, texts)).toContain('2')
  expect(periodProblemText(problem, texts, 'FRIDAY')).toMatch(/^Friday: .*2/)
  // HOLIDAY has no weekday number, so no prefix is added.
  expect(periodProblemText(problem, texts, 'HOLIDAY')).toBe(periodProblemText(problem, texts))
})
