import {expect, test} from 'vitest'
import {targetSummaryLabel} from '#/features/announcements/targetSummaryLabel'
import {post} from '#/features/announcements/testPost'
import {textsOf} from '#/shell/texts/Texts'
import en from '../../../assets/language/en.json'

const __typename = ''
const grade = {id: 'g5', name: 'Grade 5', __typename}
const [a, b] = ['A', 'B'].map(name => ({id: name, name, grade, __typename}))
const elsewhere = {...b!, grade: {...grade, name: 'Grade 6'}}
const [sami, rima] = ['Sami', 'Rima'].map(name => ({id: name, first_name: name, last_name: null, __typename}))

test.each([
  ['GRADE', {target_grade: grade}, 'Grade 5'],
  ['GRADE', {target_grade_ids: ['g5', 'g6']}, '2 grades'],
  ['SECTION', {target_section: a!}, 'Grade 5\u00A0—\u00A0A'],
  [
    'SECTION',
    {target_section_ids: ['A', 'B'], target_sections: [a!, b!]},
    '\u2068Grade 5\u2069 · 2 sections',
  ],
  ['SECTION', {target_section_ids: ['A', 'B'], target_sections: [a!, elsewhere]}, '2 sections'],
  ['SUBJECT', {target_subject: {...a!, name: 'Maths'}}, 'Maths\u00A0—\u00A0Grade 5'],
  ['STUDENT', {target_student_user_ids: ['Sami'], target_students: [sami!]}, 'Private · Sami'],
  ['STUDENT', {target_student_user_ids: ['Sami', 'Rima'], target_students: [sami!, rima!]}, 'Private (2)'],
] as const)('an announcement for a %s says whom it is for: %#', (target_scope, targets, label) => {
  expect(targetSummaryLabel(post({target_scope, ...targets}), textsOf('en', en))).toBe(label)
})
