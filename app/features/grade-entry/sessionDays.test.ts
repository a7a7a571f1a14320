import {expect, test} from 'vitest'
import {markableDays, neighbouringDays} from '#/features/grade-entry/sessionDays'

const today = '2026-03-10'

test.each([
  ['today, with nothing recorded', [], today, undefined, undefined],
  ['today', ['2026-03-08', '2026-03-03'], today, '2026-03-08', undefined],
  ['the last recorded day', ['2026-03-08', '2026-03-03'], '2026-03-08', '2026-03-03', today],
  [
    'a day on which nothing was recorded',
    ['2026-03-08', '2026-03-03'],
    '2026-03-05',
    '2026-03-03',
    '2026-03-08',
  ],
])('around %s', (_, days, shown, previous, next) => {
  const occurrences = days.map(occurrence_date => ({occurrence_date}))
  expect(neighbouringDays(occurrences, today, shown)).toEqual({previous, next})
})

test.each([
  ['a running term', {start_date: '2026-02-01', end_date: '2026-06-01'}, '2026-02-01', today],
  ['a past term', {start_date: '2025-09-01', end_date: '2026-01-15'}, '2025-09-01', '2026-01-15'],
  [
    'days that come with a time',
    {start_date: '2025-09-01T00:00:00.000Z', end_date: '2026-01-15T00:00:00.000Z'},
    '2025-09-01',
    '2026-01-15',
  ],
  ['a term to come', {start_date: '2026-09-01', end_date: '2027-01-15'}, '2026-09-01', '2026-09-01'],
  ['an unknown term', undefined, '2025-03-10', today],
])('the days of %s', (_, term, from, to) => {
  expect(markableDays(term, today)).toEqual({from, to})
})
