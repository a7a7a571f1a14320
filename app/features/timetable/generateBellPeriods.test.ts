import {expect, test} from 'vitest'
import {type DayPlan, generateBellPeriods} from '#/features/timetable/generateBellPeriods'

const usual: DayPlan = {start: '08:00', count: 7, duration: 45, gap: 5, longBreakAfter: 3, longBreak: 20}
const timesOf = (plan: Partial<DayPlan>) =>
  generateBellPeriods({...usual, ...plan})?.map(({start_time, end_time}) => `${start_time}–${end_time}`)

test('lays out a day with one longer break', () => {
  expect(timesOf({})).toEqual([
    '08:00–08:45',
    '08:50–09:35',
    '09:40–10:25',
    '10:45–11:30',
    '11:35–12:20',
    '12:25–13:10',
    '13:15–14:00',
  ])
})

test.each<[string, Partial<DayPlan>, number | undefined]>([
  ['no breaks at all', {gap: 0, longBreakAfter: undefined}, 7],
  ['a last minute before midnight', {start: '23:14', count: 1}, 1],
  ['an end at midnight', {start: '23:15', count: 1}, undefined],
  ['a start that is no time', {start: '8:00'}, undefined],
  ['periods without length', {duration: 0}, undefined],
  ['21 periods', {count: 21, duration: 5}, undefined],
])('%s', (_, plan, count) => {
  expect(timesOf(plan)?.length).toBe(count)
})
