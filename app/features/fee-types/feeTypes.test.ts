import {expect, test} from 'vitest'
import {feesForYear, type TuitionTemplateInfo} from '#/features/fee-types/feeTypes'

const fee = (id: string, year: string) =>
  ({id, academic_year: {id: year, name: year, is_current: year === 'new'}}) as TuitionTemplateInfo

const fees = [fee('grade, old', 'old'), fee('club, which has ended', 'old'), fee('grade', 'new')]

test.each([
  [undefined, ['grade']],
  ['old', ['grade, old', 'club, which has ended']],
  ['planned', ['grade, old', 'club, which has ended', 'grade']],
])('a year has its own fees, and those of others until it has any: %s', (yearId, offered) => {
  expect(feesForYear(fees, yearId).map(({id}) => id)).toEqual(offered)
})
