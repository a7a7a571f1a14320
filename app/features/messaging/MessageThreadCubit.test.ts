import {expect, test, vi} from 'vitest'
import '#/platform/testBrowser'
import {MessageThreadCubit} from '#/features/messaging/MessageThreadCubit'
import type {MessagingRepository} from '#/features/messaging/MessagingRepository'
import type {ConversationSummary, ThreadMessage} from '#/features/messaging/records'

const messageOf = (id: string) => ({id, body: id, attachments: []}) as unknown as ThreadMessage

test('a block replaces the older messages too: the server may show others from then on', async () => {
  let pages = [
    ['c', 'd'],
    ['a', 'b'],
  ]
  const repository = {
    getConversation: async () => conversation,
    setConversationBlocked: async () => {
      pages = [['b', 'd']]
    },
    listMessages: async (_: string, before?: string) => {
      const place = Number(before ?? 0)
      const hasMore = place + 1 < pages.length
      return {messages: pages[place]!.map(messageOf), nextCursor: hasMore ? `${place + 1}` : null, hasMore}
    },
  } as unknown as MessagingRepository
  const conversation = {id: '1', viewer_has_blocked: false} as ConversationSummary
  const chat = new MessageThreadCubit('1', conversation, repository)
  const shown = () => chat.state.thread.messages.map(({id}) => id).join('')
  await chat.loadThread()
  await chat.loadOlder()
  expect(shown()).toBe('abcd')
  await chat.setBlocked(true)
  await vi.waitFor(() => expect(shown()).toBe('bd'))
  chat.close()
})
