import {expect, test} from 'vitest'
import type {SchoolNotificationType} from '#/api/types.generated'
import {writeVariables} from '#/api/writeVariables'
import {announcementUpdate} from '#/features/announcements/operations.generated'
import {type SectionUpdateInput, sectionDelete, sectionList} from '#/school/academic/operations.generated'
import {authSessionsMine} from '#/session/operations.generated'

const order = {field: 'created_at', direction: 'DESC'} as const

test.each([
  [
    'keys in their declared order, at every level',
    writeVariables(sectionList, {input: {order, offset: 0, filter: {grade_id: 'g1'}}}),
    '{"input":{"filter":{"grade_id":"g1"},"offset":0,"order":{"direction":"DESC","field":"created_at"}}}',
  ],
  [
    'null, which empties, apart from what is left out',
    writeVariables(sectionList, {input: {limit: null, offset: undefined, filter: {}}}),
    '{"input":{"filter":{},"limit":null}}',
  ],
  [
    'no key that the server does not take',
    writeVariables(sectionDelete, {id: 's1', ...{name: 'A'}}),
    '{"id":"s1"}',
  ],
  [
    'a word that is not known as it came',
    writeVariables(announcementUpdate, {id: 'a1', type: 'A_NEW_TYPE' as SchoolNotificationType}),
    '{"id":"a1","type":"A_NEW_TYPE"}',
  ],
  ['nothing for an operation without variables', writeVariables(authSessionsMine, undefined), '{}'],
])('sends %s', (_case, variables, text) => {
  expect(JSON.stringify(variables)).toBe(text)
})

test('what a record has and its input lacks does not compile, as nobody would send it', () => {
  // @ts-expect-error: the school says itself when something was changed
  const change = (changes: {name: string; updated_at: string}): SectionUpdateInput => ({id: 's1', ...changes})
  expect(change).toBeDefined()
})
