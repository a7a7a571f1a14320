import {expect, test} from 'vitest'
import {monthOf, withEnd, withStart} from '#/school/finance/dayRange'

test.each([
  ['2027-02-28', '2027-02-01', '2027-02-28'],
  ['2028-02-01', '2028-02-01', '2028-02-29'],
  ['2026-12-31', '2026-12-01', '2026-12-31'],
])('the month of %s', (day, from, to) => expect(monthOf(day)).toEqual({from, to}))

test('a range never ends before it begins', () => {
  const range = {from: '2026-03-05', to: '2026-03-20'}
  expect(withStart(range, '2026-04-01')).toEqual({from: '2026-04-01', to: '2026-04-01'})
  expect(withStart(range, '2026-01-01')).toEqual({from: '2026-01-01', to: '2026-03-20'})
  expect(withEnd(range, '2026-03-01')).toEqual({from: '2026-03-01', to: '2026-03-01'})
})
