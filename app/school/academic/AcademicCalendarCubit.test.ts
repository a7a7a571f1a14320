import {expect, test, vi} from 'vitest'
import {AcademicCalendarCubit} from '#/school/academic/AcademicCalendarCubit'
import type {AcademicRepository} from '#/school/academic/AcademicRepository'
import {SessionCubit} from '#/session/SessionCubit'

function openCalendar() {
  const terms = vi.fn(async (yearId?: string) => [{id: `first of ${yearId}`}])
  const years = vi.fn(async () => [{id: 'this year'}])
  const repository = {loadTermsForYear: terms, loadAcademicYears: years} as unknown as AcademicRepository
  const session = new SessionCubit()
  return {terms, years, session, calendar: new AcademicCalendarCubit(repository, session)}
}

test('a year’s terms are asked for once, whoever asks and however often', async () => {
  const {calendar, terms} = openCalendar()
  await Promise.all(['1', '2', '1'].map(id => calendar.ensureTermsLoaded(id)))
  await calendar.ensureTermsLoaded('2')
  expect(terms).toHaveBeenCalledTimes(2)
  expect(calendar.termsForYear('1')).toEqual([{id: 'first of 1'}])
  expect(calendar.termsForYear('2')).toEqual([{id: 'first of 2'}])
})

test('after a failure the next one to ask tries again; a year without terms is known', async () => {
  const {calendar, terms} = openCalendar()
  terms.mockRejectedValueOnce(new Error('no connection')).mockResolvedValueOnce([])
  await calendar.ensureTermsLoaded('1')
  expect(calendar.state.error).toEqual(new Error('no connection'))
  await calendar.ensureTermsLoaded('1')
  expect(calendar.state.error).toBeUndefined()
  await calendar.ensureTermsLoaded('1')
  expect(terms).toHaveBeenCalledTimes(2)
})

test('an answer for the school that was left is dropped', async () => {
  const {calendar, years} = openCalendar()
  const left = calendar.ensureYearsLoaded()
  calendar.reset()
  await left
  expect(calendar.state.years).toEqual([])
  years.mockResolvedValueOnce([{id: 'the other school’s year'}])
  await calendar.ensureYearsLoaded()
  expect(calendar.state.years).toEqual([{id: 'the other school’s year'}])
})

test('when the school goes into its next year, whoever looks at the years gets the new ones', async () => {
  const {calendar, years, session} = openCalendar()
  session.update({currentAcademicYearId: 'this year'})
  await Promise.all([calendar.ensureYearsLoaded(), calendar.ensureTermsLoaded('this year')])
  years.mockResolvedValueOnce([{id: 'this year'}, {id: 'the next one'}])
  session.update({currentAcademicYearId: 'the next one'})
  await vi.waitFor(() => expect(calendar.state.years).toHaveLength(2))
  expect(calendar.termsForYear('this year')).toEqual([])
})
