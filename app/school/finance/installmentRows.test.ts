import {expect, test} from 'vitest'
import {
  type InstallmentDraftRow,
  isScheduleChanged,
  percentOfTarget,
  rowsOf,
  toInstallmentInputs,
  validateInstallmentSchedule,
} from '#/school/finance/installmentRows'

const rows = (...given: readonly (readonly [dueDate: string, amount: string])[]): InstallmentDraftRow[] =>
  given.map(([dueDate, amount], key) => ({key, dueDate, amount, note: ''}))

test.each([
  ['nothing to pay by a day', rows(), undefined],
  ['one alone may be less than all', rows(['2026-09-01', '10']), undefined],
  ['one alone still needs its day', rows(['', '10']), 'Set a due date for every installment'],
  [
    'the first bad row decides',
    rows(['2026-09-01', '٠'], ['', '5']),
    'Enter an amount greater than zero for every installment',
  ],
  ['in any digits', rows(['2026-09-01', '٦٠٫٥'], ['2026-10-01', '۳۹.۵']), undefined],
  ['thirds', rows(['2026-09-01', '33.33'], ['2026-10-01', '33.33'], ['2026-11-01', '33.34']), undefined],
  [
    'a hundredth short',
    rows(['2026-09-01', '50'], ['2026-10-01', '49.99']),
    'Installment amounts must add up to the plan amount',
  ],
  [
    '364 days, backwards, over both changes of the clock',
    rows(['2027-08-31', '50'], ['2026-09-01', '50']),
    undefined,
  ],
  [
    '365 days',
    rows(['2026-09-01', '50'], ['2027-09-01', '50']),
    'All installments must fall within one year',
  ],
])('a schedule of 100: %s', (_, given, problem) => {
  expect(validateInstallmentSchedule(given, 100)).toBe(problem)
})

test('a schedule is sent when it was changed, not when it was only looked at', () => {
  const opened = rowsOf([{due_date: '2026-09-01', amount: 50, note: null}])
  expect(isScheduleChanged(opened, [{...opened[0]!, key: 7, amount: '٥٠٫٠', note: ' '}])).toBe(false)
  const changed = [{...opened[0]!, note: ' نقداً '}]
  expect(isScheduleChanged(opened, changed)).toBe(true)
  expect(toInstallmentInputs(changed)).toEqual([{due_date: '2026-09-01', amount: 50, note: 'نقداً'}])
})

test.each([
  [250, 1000, '25%'],
  [1, 3, '33.3%'],
  [0.5, 1000, '0.1%'],
  [undefined, 1000, undefined],
  [5, 0, undefined],
])('%s of %s is %s', (amount, target, share) => expect(percentOfTarget(amount, target)).toBe(share))
