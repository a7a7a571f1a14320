import {expect, test} from 'vitest'
import type {
  AnnouncementRepliesRepository,
  AnnouncementReply,
} from '#/features/announcement-detail/AnnouncementRepliesRepository'
import {NotificationDetailBloc, shownReplies} from '#/features/announcement-detail/NotificationDetailBloc'
import type {AnnouncementsRepository} from '#/features/announcements/AnnouncementsRepository'
import {post} from '#/features/announcements/testPost'
import {BadgeCountsCubit} from '#/school/notifications/BadgeCountsCubit'
import {AppException} from '#/session/AppException'
import {provideService} from '#/shell/service'

test('whoever comments under many others sees it at once, and each of the others once', async () => {
  provideService(BadgeCountsCubit, {refresh: async () => {}} as BadgeCountsCubit)
  let isOffline = false
  const comments = Array.from({length: 120}, (_, index) => ({id: `${index}`})) as AnnouncementReply[]
  const replies = {
    listReplies: async (_: string, offset: number) => {
      if (isOffline) throw new AppException('No network', {isNetwork: true})
      return {items: comments.slice(offset, offset + 50), total: comments.length}
    },
    createReply: async () => {
      comments.push({id: 'own'} as AnnouncementReply)
      return comments.at(-1)!
    },
  } as unknown as AnnouncementRepliesRepository
  const announcements = {
    getAnnouncement: async () => post({}),
    markSeen: async () => post({}),
  } as unknown as AnnouncementsRepository
  const detail = new NotificationDetailBloc(announcements, replies)
  const shown = () => shownReplies(detail.state).map(({id}) => id)
  await detail.loadNotificationDetail('post')
  await detail.reload('replies')

  await detail.createReply('Thank you', [], create => create())
  expect(shown()).toHaveLength(51)
  expect(shown().at(-1)).toBe('own')
  isOffline = true
  await detail.reload('replies')
  isOffline = false
  await detail.refresh()
  expect(shown().at(-1)).toBe('own')
  await detail.loadMore('replies')
  await detail.loadMore('replies')
  expect(shown()[50]).toBe('own')
  expect(shown().toSorted()).toEqual(comments.map(({id}) => id).toSorted())
})
