import {expect, test} from 'vitest'
import {feeGroupsOf} from '#/features/fee-types/feeGroupsOf'
import type {TuitionTemplateInfo} from '#/features/fee-types/feeTypes'

const fee = (id: string, place: {grade?: string; subject?: string; is_bus?: boolean} = {}) =>
  ({
    id,
    is_bus: place.is_bus ?? false,
    grade_id: place.grade ? `grade of ${id}` : null,
    grade: place.grade ? {name: place.grade} : null,
    subject: place.subject ? {name: place.subject} : null,
  }) as TuitionTemplateInfo

const fees = [
  fee('books'),
  fee('bus', {is_bus: true, subject: 'Music'}),
  fee('first', {grade: 'One'}),
  fee('second', {grade: 'Two'}),
  fee('first, second term', {grade: 'One'}),
]

const told = (...given: Parameters<typeof feeGroupsOf>) =>
  feeGroupsOf(...given).map(({kind, feeTypes}) => [kind, ...feeTypes.map(({id}) => id)])

test('fees stand by what they are for, those of one grade together', () => {
  const [grades, ...others] = [
    ['grade', 'first', 'first, second term', 'second'],
    ['bus', 'bus'],
    ['general', 'books'],
  ]
  expect(told(fees)).toEqual([grades, ...others])
  // A school that asks for money by subject sees that it has not said so yet.
  expect(told(fees, 'subject')).toEqual([grades, ['subject'], ...others])
  expect(told([], 'subject')).toEqual([])
})
