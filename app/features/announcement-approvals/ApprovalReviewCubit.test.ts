import {expect, test, vi} from 'vitest'
import {ApprovalReviewCubit} from '#/features/announcement-approvals/ApprovalReviewCubit'
import type {AnnouncementsRepository} from '#/features/announcements/AnnouncementsRepository'
import {post} from '#/features/announcements/testPost'
import {UsersRepository} from '#/school/users/UsersRepository'
import {AppException} from '#/session/AppException'
import {SessionCubit} from '#/session/SessionCubit'
import type {SessionUser} from '#/session/SessionState'
import {provideService, service} from '#/shell/service'

test('who approves has read what it says, whoever else has opened it or commented meanwhile', async () => {
  let present = post({approval_status: 'PENDING', updated_at: '1'})
  const approveAnnouncement = vi.fn(async () => {})
  const repository = {getAnnouncement: async () => present, approveAnnouncement}
  const review = new ApprovalReviewCubit(repository as unknown as AnnouncementsRepository)
  await review.loadPost('post')
  present = {...present, body: 'On Friday'}
  await expect(review.approve()).rejects.toThrow('changedMeanwhile')
  present = {...present, updated_at: '2', sender_comments_seen_at: '2', reply_count: 1}
  await review.approve()
  expect(approveAnnouncement).toHaveBeenCalledOnce()
})

test.each([
  ['its user, whose answer was lost', 'huda', 'APPROVED', undefined],
  ['a colleague', 'sami', 'APPROVED', /settled: Sami/],
  ['its user otherwise, in another window', 'huda', 'REJECTED', /settled/],
  ['nobody', null, 'PENDING', /lost/],
] as const)(
  'an announcement that could not be approved was decided on by %s',
  async (_, by, status, told) => {
    service(SessionCubit).reset({user: {id: 'huda'} as SessionUser})
    provideService(UsersRepository, {
      getSchoolUser: async () => ({first_name: 'Sami', last_name: ''}),
    } as unknown as UsersRepository)
    let present = post({approval_status: 'PENDING'})
    let news: (() => unknown)[] = []
    const repository = {
      getAnnouncement: async () => {
        await news.shift()?.()
        return present
      },
      approveAnnouncement: async () => {
        present = post({approval_status: status, approved_by_user_id: by})
        // News of the decision loads it once more, and takes longer.
        news = [() => void review.reload('post'), () => new Promise(resolve => setTimeout(resolve))]
        throw new AppException('lost', {mayHaveArrived: true})
      },
    } as unknown as AnnouncementsRepository
    const review = new ApprovalReviewCubit(repository)
    await review.loadPost('post')
    const outcome = await review.approve().catch((error: Error) => error.message)
    if (told) expect(outcome).toMatch(told)
    else expect(outcome).toBeUndefined()
  },
)
