import {afterEach, beforeEach, expect, test, vi} from 'vitest'
import {AcademicCalendarCubit} from '#/school/academic/AcademicCalendarCubit'
import type {AcademicRepository} from '#/school/academic/AcademicRepository'
import {effectivePeriodDateRange, type PeriodKind, periodDateRange} from '#/school/academic/periodDateRange'
import {SessionCubit} from '#/session/SessionCubit'
import {provideService, service} from '#/shell/service'

const year = {id: 'year', start_date: '2025-09-01T00:00:00Z', end_date: '2026-06-15'}
const term = {id: 'first', start_date: '2025-09-01', end_date: '2026-01-10'}
const ofYear = {from: '2025-09-01', to: '2026-06-15'}
const ofTerm = {from: '2025-09-01', to: '2026-01-10'}

beforeEach(() => {
  const repository = {loadAcademicYears: async () => [year], loadTermsForYear: async () => [term]}
  provideService(
    AcademicCalendarCubit,
    new AcademicCalendarCubit(repository as unknown as AcademicRepository),
  )
  service(SessionCubit).update({currentAcademicYearId: 'year', currentTermId: 'first'})
})
afterEach(() => vi.useRealTimers())

const last = new Date(2026, 0, 10, 23)
const dayAfter = new Date(2026, 0, 11, 0, 5)

test.each<[string, Date, PeriodKind, boolean, object]>([
  ['on its last day the term counts', last, 'term', false, {kind: 'term', range: ofTerm}],
  ['between two terms the year counts', dayAfter, 'term', false, {kind: 'year', range: ofYear}],
  ['unless the term was asked for', dayAfter, 'term', true, {kind: 'term', range: ofTerm}],
  ['the year is the year', last, 'year', false, {kind: 'year', range: ofYear}],
])('%s', async (_, now, kind, keepTerm, expected) => {
  vi.setSystemTime(now)
  expect(await effectivePeriodDateRange(kind, {keepTerm})).toEqual(expected)
})

test('a school without a present term goes by its year', async () => {
  service(SessionCubit).update({currentTermId: undefined})
  expect(await periodDateRange('term')).toEqual(ofYear)
  service(SessionCubit).reset()
  expect(await periodDateRange('term')).toBeUndefined()
})
