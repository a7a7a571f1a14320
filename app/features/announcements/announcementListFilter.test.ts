import {expect, test} from 'vitest'
import {
  type AnnouncementListFilter,
  schoolFilterOf,
  sentFilterOf,
  withoutScope,
  withoutSubject,
  withoutType,
  withScope,
  withSubject,
  withType,
} from '#/features/announcements/announcementListFilter'

const grade = {id: 'g1', name: 'Grade 1'}
const section = {id: 's1', name: 'Grade 1 - A'}
const maths = {id: 'm1', name: 'Maths'}
const toGrade: AnnouncementListFilter = {targetScope: 'GRADE', grade, needsAttention: true}
const toSubject: AnnouncementListFilter = {targetScope: 'SUBJECT', subject: maths}

test.each([
  [
    'another scope takes the grade away',
    withScope(toGrade, {targetScope: 'SECTION', section}),
    {target_scope: 'SECTION', target_section_id: 's1'},
  ],
  ['a scope takes a subject away', withScope({subject: maths}, {targetScope: 'ALL'}), {target_scope: 'ALL'}],
  ['a subject takes a grade away', withSubject(toGrade, maths), {target_subject_id: 'm1'}],
  [
    'another subject leaves its scope',
    withSubject(toSubject, {id: 'm2', name: ''}),
    {target_scope: 'SUBJECT', target_subject_id: 'm2'},
  ],
  ['without its subject the scope goes', withoutSubject(toSubject), {}],
  ['without its scope the subject goes', withoutScope(toSubject), {}],
  [
    'a type of the school’s own',
    withType({type: 'POLL'}, 'CUSTOM:c1'),
    {type: 'CUSTOM', custom_post_type_id: 'c1'},
  ],
  [
    'a usual type takes it away',
    withType({type: 'CUSTOM', customPostTypeId: 'c1', customPostSubtypeId: 'd1'}, 'POLL'),
    {type: 'POLL'},
  ],
  ['no type at all', withoutType({type: 'CUSTOM', customPostTypeId: 'c1'}), {}],
] as const)('%s', (_, filter, wanted) => {
  expect(schoolFilterOf(filter)).toEqual(wanted)
})

test('only one’s own are asked for what wants attention', () => {
  expect(schoolFilterOf(toGrade)).toEqual({target_scope: 'GRADE', target_grade_id: 'g1'})
  expect(sentFilterOf({needsAttention: true})).toEqual({needs_attention: true})
  expect(sentFilterOf({needsAttention: false})).toEqual({})
})
