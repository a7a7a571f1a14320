/*
 * Checks how the form's text fields become values to save, which problem is reported when they
 * cannot, and how the subject's weights add up. Each case starts from the form for a new
 * assessment, where maximum and weight are both 100, and overrides only the fields it is about.
 */
import {expect, test} from 'vitest'
import {openedForm, readForm, weightTotal} from '#/features/assessments/assessmentForm'
import type {AssessmentCategory} from '#/features/assessments/records'

/**
 * The name `test` is already taken by the import.
 */
const test1 = {id: 't', name: 'مذاكرة', is_exam: false} as AssessmentCategory
const exam = {id: 'e', name: 'امتحان', is_exam: true} as AssessmentCategory

test.each([
  ['a name that is left out is the type’s', {}, test1, false, {name: 'مذاكرة', max_score: 100}],
  [
    'numbers in any digits',
    {maxScore: '١٢٫٥', weight: '۲۰'},
    test1,
    false,
    {max_score: 12.5, weight_percent: 20},
  ],
  ['a weight of 0 for follow-up', {weight: '0'}, test1, false, {weight_percent: 0}],
  ['levels without a maximum', {maxScore: ''}, test1, true, {max_score: 100}],
  ['everybody at once', {isRecurring: true}, test1, false, {rotation_size: null}],
  ['five at a time', {isRecurring: true, rotationSize: '٥'}, test1, false, {rotation_size: 5}],
])('an assessment is saved with %s', (_, fields, category, isDescriptive, values) => {
  // `toMatchObject` compares only the values a case lists and ignores the rest.
  expect(readForm({...openedForm(undefined), ...fields}, category, isDescriptive)).toMatchObject({values})
})

test.each([
  ['category', {}, undefined],
  ['maxScore', {maxScore: '0'}, test1],
  ['maxScore', {maxScore: ''}, test1],
  ['weight', {weight: ''}, test1],
  ['recurringExam', {isRecurring: true}, exam],
  ['rotationSize', {isRecurring: true, rotationSize: '0'}, test1],
])('an assessment is not saved with a wrong %s', (problem, fields, category) => {
  // `toEqual` also makes sure that no values come back beside the problem.
  expect(readForm({...openedForm(undefined), ...fields}, category, false)).toEqual({problem})
})

// In the fourth case `b` is being edited, so its stored 40 is replaced by the typed 40: 30 + 40 =
// 70. In the last, 99.995 is 0.005 away from 100, which lies within the tolerance of 0.01.
test.each([
  ['30', undefined, {total: '100', isOff: false}],
  ['30.5', undefined, {total: '100.5', isOff: true}],
  ['٣٠', undefined, {total: '100', isOff: false}],
  ['40', 'b', {total: '70', isOff: true}],
  ['', undefined, {total: '70', isOff: true}],
  ['29.995', undefined, {total: '100', isOff: false}],
])('a weight of "%s" beside 30 and 40', (weight, editedId, sum) => {
  const others = [
    {id: 'a', weight_percent: 30},
    {id: 'b', weight_percent: 40},
  ]
  expect(weightTotal(others, editedId, weight)).toEqual(sum)
})
