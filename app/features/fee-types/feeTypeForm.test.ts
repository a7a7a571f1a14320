import {expect, test} from 'vitest'
import {
  chooseGradeOfFee,
  chooseSubjectOfFee,
  feeTypeChangesOf,
  feeTypeDraftOf,
  hasNewTerms,
  newFeeTypeOf,
} from '#/features/fee-types/feeTypeForm'

const opened = {
  ...feeTypeDraftOf(undefined),
  name: 'قسط الحافلة',
  total_amount: '900000',
  notes: 'ذهاب وإياب',
}

test.each([
  ['a word in its name', {name: 'الحافلة'}, {name: 'الحافلة'}, false],
  ['the same amount in other digits', {total_amount: '٩٠٠٬٠٠٠٫٠٠'}, undefined, false],
  ['the amount', {total_amount: '900000.01'}, {total_amount: 900_000.01}, true],
  ['no notes any more', {notes: ' '}, {notes: ''}, false],
  [
    'an installment',
    {rows: [{key: 0, dueDate: '2026-09-01', amount: '5', note: ''}]},
    {installments: [{due_date: '2026-09-01', amount: 5}]},
    true,
  ],
])(
  'a changed fee type sends what was changed, and asks about existing plans: %s',
  (_, change, sent, asks) => {
    const draft = {...opened, ...change}
    expect(feeTypeChangesOf(opened, draft)).toEqual(sent)
    expect(hasNewTerms(opened, draft)).toBe(asks)
  },
)

test('a fee is for a grade or for a subject, and what belongs to the grade goes with it', () => {
  const ofGrade = {...opened, ...chooseGradeOfFee({id: 'grade', name: ''}), termId: 'term', is_default: true}
  expect(newFeeTypeOf(ofGrade)).toMatchObject({grade_id: 'grade', term_id: 'term', is_default: true})
  const ofSubject = {...ofGrade, ...chooseSubjectOfFee({id: 'subject', name: ''})}
  expect(newFeeTypeOf(ofSubject)).toEqual({
    ...{name: 'قسط الحافلة', total_amount: 900_000, notes: 'ذهاب وإياب'},
    subject_id: 'subject',
  })
  expect(newFeeTypeOf({...ofSubject, ...chooseGradeOfFee({id: '', name: ''})})).toHaveProperty('subject_id')
})
