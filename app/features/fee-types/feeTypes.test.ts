import {expect, test} from 'vitest'
import {feesForYear, type TuitionTemplateInfo} from '#/features/fee-types/feeTypes'

const fee = (id: string, year: string, place: Partial<TuitionTemplateInfo> = {}) =>
  ({
    ...{id, name: id, is_bus: false, grade_id: null, subject: null},
    academic_year: {id: year, name: year, is_current: year === 'new'},
    ...place,
  }) as TuitionTemplateInfo

const music = (id: string) => ({subject: {id, name: 'Music'} as TuitionTemplateInfo['subject']})

const fees = [
  fee('first grade, old', 'old', {grade_id: 'first'}),
  fee('first grade', 'new', {grade_id: 'first'}),
  fee('second grade, old', 'old', {grade_id: 'second'}),
  fee('bus, old', 'old', {is_bus: true}),
  fee('music, old', 'old', music('music-1')),
  fee('music', 'new', music('music-2')),
  fee('books', 'old'),
  fee('trip', 'new'),
]

test.each([
  [undefined, ['first grade', 'second grade, old', 'bus, old', 'music', 'books', 'trip']],
  ['old', ['first grade, old', 'second grade, old', 'bus, old', 'music, old', 'books', 'trip']],
])('a year has its own fees, and others only for what it has none for: %s', (yearId, offered) => {
  expect(feesForYear(fees, yearId).map(({id}) => id)).toEqual(offered)
})
