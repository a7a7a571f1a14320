import {expect, test} from 'vitest'
import {
  type ConversationSummary,
  isUnread,
  mergeFirstPage,
  type ThreadMessage,
  withoutRepeats,
} from '#/features/messaging/records'

const message = (id: string, values: Partial<ThreadMessage> = {}) =>
  ({
    id,
    sender_user_id: 'me',
    body: id,
    attachments: [],
    created_at: '2026-03-05T08:00:00.000Z',
    ...values,
  }) as unknown as ThreadMessage

const page = (ids: string, nextCursor: string | null = null) => ({
  messages: [...ids].map(id => message(id)),
  nextCursor,
  hasMore: nextCursor !== null,
})

test.each([
  ['the newest page replaces its own part', 'cdE', 'abcd', 'abcdE', 'held'],
  ['messages in between are missing', 'xyz', 'abcd', 'xyz', 'fresh'],
  ['nothing was there yet', 'ab', '', 'ab', 'fresh'],
  ['nothing is there any more', '', 'ab', '', 'fresh'],
])('%s', (_, fresh, held, merged, cursor) => {
  const result = mergeFirstPage(page(fresh, 'fresh'), page(held, 'held'))
  expect(result.messages.map(({id}) => id).join('')).toBe(merged)
  expect(result.nextCursor).toBe(cursor)
})

const at = (seconds: string) => `2026-03-05T08:00:${seconds}`

test.each([
  ['read later', {viewer_last_read_at: at('07Z')}, undefined, false],
  ['read before', {viewer_last_read_at: at('05Z')}, undefined, true],
  // As texts these times would compare the other way.
  [
    'read at the same moment, told otherwise',
    {viewer_last_read_at: '2026-03-05T10:00:06+02:00'},
    undefined,
    false,
  ],
  ['never read', {viewer_last_read_at: null}, undefined, true],
  ['read on this device', {viewer_last_read_at: null}, at('06.000Z'), false],
  ['one’s own', {last_message: {sender_user_id: 'me', created_at: at('06Z')}}, undefined, false],
  [
    'the school’s, in a chat',
    {last_message: {sender_user_id: null, created_at: at('06Z')}},
    undefined,
    false,
  ],
  [
    'the school’s, in a ticket',
    {kind: 'TICKET', last_message: {sender_user_id: null, sender_is_staff: true, created_at: at('06Z')}},
    undefined,
    true,
  ],
  ['a parent’s, in a ticket', {kind: 'TICKET'}, undefined, true],
  ['a parent’s, in a ticket that is solved', {kind: 'TICKET', status: 'SOLVED'}, undefined, false],
  [
    'a colleague’s answer to parents',
    {kind: 'TICKET', last_message: {sender_user_id: 'other', sender_is_staff: true, created_at: at('06Z')}},
    undefined,
    false,
  ],
])('whether a thread is unread: %s', (_, values, mark, unread) => {
  const conversation = {
    kind: 'DIRECT',
    viewer_last_read_at: null,
    last_message: {sender_user_id: 'other', created_at: at('06Z')},
    ...values,
  } as unknown as ConversationSummary
  expect(isUnread(conversation, 'me', mark)).toBe(unread)
})

test('a message that arrived twice is shown once; one that was written twice, twice', () => {
  const twice = {body: 'Yes'}
  const deleted = {body: null, is_deleted: true}
  const others = ['1', '2', '3', '4', '5', '6', '7', '8'].map(id => message(id, {body: id}))
  const thread = [
    message('a', {...twice, created_at: at('01Z')}),
    ...others,
    message('b', {...twice, created_at: at('01.300Z')}),
    message('c', {...twice, created_at: at('02Z'), sender_user_id: 'other'}),
    message('d', {...twice, created_at: at('30Z')}),
    message('e', {...deleted, created_at: at('40Z')}),
    message('f', {...deleted, created_at: at('40.300Z')}),
  ]
  const shown = ['a', ...others.map(({id}) => id), 'c', 'd', 'e']
  expect(withoutRepeats(thread).map(({id}) => id)).toEqual(shown)
})
