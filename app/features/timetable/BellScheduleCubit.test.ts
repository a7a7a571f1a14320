import {expect, test, vi} from 'vitest'
import {BellScheduleCubit} from '#/features/timetable/BellScheduleCubit'
import type {BellPeriod, BellSchedule} from '#/school/timetable/bellSchedule'
import {SessionCubit} from '#/session/SessionCubit'

const periods = (...times: readonly string[]): readonly BellPeriod[] =>
  times.map((time, index) => {
    const [start_time = '', end_time = ''] = time.split('-')
    return {number: index + 1, start_time, end_time}
  })
const usual = periods('08:00-08:45', '08:55-09:40')

function editing(stored: BellSchedule | null) {
  const session = new SessionCubit()
  session.update({bellSchedule: stored as never})
  const saveBellSchedule = vi.fn(async ({clear, ...schedule}) => ({
    updated_slot_count: schedule.apply_to_term_id ? 12 : 0,
    school: {id: 'school', period_schedule: clear ? null : schedule},
  }))
  const scope = {reloadSchoolFeatureSettings: vi.fn(async () => {})}
  const cubit = new BellScheduleCubit({saveBellSchedule} as never, session, scope as never)
  return {cubit, session, saveBellSchedule, scope}
}

test('each period that is added follows the last one, until the day is full or the last one is wrong', () => {
  const {cubit} = editing(null)
  expect([cubit.addPeriod(), cubit.addPeriod()]).toEqual(['added', 'added'])
  expect(cubit.currentPeriods).toEqual(periods('08:00-08:45', '08:50-09:35'))
  cubit.setPeriodStart(1, '09:00')
  expect(cubit.currentPeriods).toEqual(periods('08:00-08:45', '09:00-09:45'))
  cubit.setPeriodEnd(1, '09:00')
  expect(cubit.addPeriod()).toBe('lastInvalid')
  cubit.removePeriod(1)
  cubit.setPeriodStart(0, '23:10')
  expect(cubit.currentPeriods).toEqual(periods('23:10-23:55'))
  expect(cubit.addPeriod()).toBe('pastMidnight')
})

test('a weekday of its own begins like the others, and its fault keeps all from being saved', async () => {
  const {cubit, session, saveBellSchedule} = editing({periods: usual, day_overrides: []})
  cubit.addDayOverride('THURSDAY')
  cubit.setPeriodEnd(0, '09:00')
  cubit.selectDay(undefined)
  expect(await cubit.save('term')).toBeUndefined()
  expect(cubit.state).toMatchObject({
    selectedDay: 'THURSDAY',
    problem: {day: 'THURSDAY', problem: {kind: 'overlap', index: 1}},
  })
  expect(saveBellSchedule).not.toHaveBeenCalled()

  cubit.setPeriodEnd(0, '08:30')
  expect(await cubit.save('term')).toBe(12)
  expect(cubit.state).toMatchObject({isDirty: false, selectedDay: 'THURSDAY', problem: undefined})
  expect(session.state.bellSchedule?.day_overrides[0]?.periods[0]?.end_time).toBe('08:30')
})

test('a stored schedule that nobody could follow is shown with its fault, not as an empty one', () => {
  const overlapping = periods('08:00-08:45', '08:40-09:25')
  const {cubit, session} = editing({periods: overlapping, day_overrides: []})
  expect(cubit.state).toMatchObject({periods: overlapping, problem: {problem: {kind: 'overlap', index: 1}}})

  session.update({bellSchedule: {periods: usual, day_overrides: []} as never})
  expect(cubit.state).toMatchObject({periods: usual, problem: undefined})
  cubit.removePeriod(0)
  session.update({bellSchedule: null})
  expect(cubit.currentPeriods).toEqual(periods('08:55-09:40'))
})

test('what its user has not touched is saved as a colleague has left it meanwhile', async () => {
  const ofDay = (day_of_week: string, times: string) => ({day_of_week, periods: periods(times)})
  const [sunday, monday] = [ofDay('SUNDAY', '08:00-08:45'), ofDay('MONDAY', '08:00-08:45')]
  const {cubit, session, saveBellSchedule, scope} = editing({
    periods: usual,
    day_overrides: [sunday, monday, ofDay('TUESDAY', '08:00-08:45')] as never,
  })
  cubit.selectDay('MONDAY')
  cubit.setPeriodStart(0, '09:00')
  const theirs = {periods: periods('07:30-08:15'), day_overrides: [ofDay('SUNDAY', '10:00-10:45'), monday]}
  scope.reloadSchoolFeatureSettings.mockImplementation(async () =>
    session.update({bellSchedule: theirs as never}),
  )
  await cubit.save()
  expect(saveBellSchedule).toHaveBeenCalledWith({
    periods: theirs.periods,
    day_overrides: [theirs.day_overrides[0], ofDay('MONDAY', '09:00-09:45')],
  })
})
