import {expect, test} from 'vitest'
import {
  nameFromStudentRecord,
  type ParentRelationship,
  relationshipChoiceOf,
  relationshipErrorText,
  resolveRelationshipText,
} from '#/school/students/parentRelationship'
import type {StudentSummary} from '#/school/students/records'

test.each([
  ['Father', 'Father', 'Father', undefined],
  ['خال', 'Other', 'خال', undefined],
  [' Guardian ', 'Guardian', 'Guardian', undefined],
  ['', undefined, undefined, 'parentRel.required'],
  [null, undefined, undefined, 'parentRel.required'],
  // Somebody once kept the word itself.
  ['Other', 'Other', 'Other', undefined],
])('what is kept as %j is chosen as %j, and kept the same again', (kept, relationship, again, error) => {
  const choice = relationshipChoiceOf(kept)
  expect(choice.relationship).toBe(relationship)
  expect(resolveRelationshipText(choice.relationship, choice.otherText)).toBe(again)
  expect(relationshipErrorText(choice)).toBe(error)
})

test.each<[ParentRelationship, object | undefined]>([
  ['Father', {first_name: 'مازن', last_name: 'العلي'}],
  ['Mother', {first_name: 'هدى', last_name: ''}],
  ['Guardian', undefined],
])('the student’s record names a %s', (relationship, name) => {
  const student = {
    father_first_name: ' مازن ',
    mother_first_name: 'هدى',
    mother_last_name: null,
    user: {last_name: 'العلي'},
  } as StudentSummary
  expect(nameFromStudentRecord(student, relationship)).toEqual(name)
  const unnamed = {...student, father_first_name: ' ', mother_first_name: null}
  expect(nameFromStudentRecord(unnamed, relationship)).toBeUndefined()
})
