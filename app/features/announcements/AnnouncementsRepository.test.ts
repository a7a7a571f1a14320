import {expect, test, vi} from 'vitest'
import {writeVariables} from '#/api/writeVariables'
import {AnnouncementsRepository} from '#/features/announcements/AnnouncementsRepository'
import {announcementAudiencePreview} from '#/features/announcements/operations.generated'
import {post} from '#/features/announcements/testPost'
import {AppException} from '#/session/AppException'
import type {GraphQLApiEndpoint} from '#/session/GraphQLApiEndpoint'
import type {SessionCubit} from '#/session/SessionCubit'

const announcement = {title: 'Trip', body: 'Thursday', type: 'GENERAL', target_scope: 'ALL'} as const

/** A school whose answers get lost on their way, as often as it is told. */
function openSchool({arrives, lost}: {arrives: boolean; lost: number}) {
  const sent: object[] = []
  let left = lost
  const api = {
    async runGraphQLMutation(_: unknown, {input}: {input: object}) {
      if (arrives || left === 0) sent.unshift({...input, created_at: new Date().toISOString()})
      if (left-- > 0) throw new AppException('lost', {mayHaveArrived: true})
    },
    async runGraphQLQuery() {
      if (!isOnline) throw new AppException('offline', {isNetwork: true})
      return {items: sent, total: sent.length}
    },
  }
  let isOnline = true
  const setOnline = (now: boolean) => (isOnline = now)
  return {sent, setOnline, repository: repositoryOf(api)}
}

const repositoryOf = (api: object) =>
  new AnnouncementsRepository(api as GraphQLApiEndpoint, {state: {user: {id: 'huda'}}} as SessionCubit)

test('an announcement whose answer is lost is sent once, however often the user tries', async () => {
  vi.useFakeTimers()
  const {sent, setOnline, repository} = openSchool({arrives: true, lost: 1})
  setOnline(false)
  const first = repository.createAnnouncement(announcement)
  const outcome = expect(first).rejects.toThrow('lost')
  await vi.runAllTimersAsync()
  await outcome
  setOnline(true)
  await repository.createAnnouncement(announcement)
  expect(sent).toHaveLength(1)
  // The same again, on purpose.
  await repository.createAnnouncement(announcement)
  expect(sent).toHaveLength(2)
})

test('the same text to another class is not taken for the one whose answer was lost', async () => {
  vi.useFakeTimers()
  const {sent, repository} = openSchool({arrives: false, lost: 1})
  const toClass = (target_section_id: string) =>
    ({...announcement, target_scope: 'SECTION', target_section_id}) as const
  sent.push({...toClass('5a'), created_at: new Date().toISOString()})
  const outcome = expect(repository.createAnnouncement(toClass('5b'))).rejects.toThrow('lost')
  await vi.runAllTimersAsync()
  await outcome
  await repository.createAnnouncement(toClass('5b'))
  expect(sent).toHaveLength(2)
})

test('one that never arrived is sent when the user tries again', async () => {
  vi.useFakeTimers()
  const {sent, repository} = openSchool({arrives: false, lost: 1})
  const outcome = expect(repository.createAnnouncement(announcement)).rejects.toThrow('lost')
  await vi.runAllTimersAsync()
  await outcome
  await repository.createAnnouncement(announcement)
  expect(sent).toHaveLength(1)
})

test('a decision whose answer is lost was made, unless somebody else made it', async () => {
  vi.useFakeTimers()
  let approved_by_user_id = 'huda'
  const repository = repositoryOf({
    // The browser asks a second time by itself.
    runGraphQLMutation: async () => Promise.reject(new AppException('decided already')),
    runGraphQLQuery: async () => ({approval_status: 'APPROVED', approved_by_user_id}),
  })
  await Promise.all([repository.approveAnnouncement('trip'), vi.runAllTimersAsync()])
  approved_by_user_id = 'sami'
  const outcome = expect(repository.approveAnnouncement('trip')).rejects.toThrow('decided already')
  await vi.runAllTimersAsync()
  await outcome
})

test('whom an announcement that is there would reach is asked for with its own targets alone', async () => {
  const runGraphQLQuery = vi.fn()
  await repositoryOf({runGraphQLQuery}).audiencePreview(
    post({target_scope: 'SECTION', target_section_ids: ['5a', '5b']}),
  )
  expect(writeVariables(announcementAudiencePreview, runGraphQLQuery.mock.calls[0]![1])).toEqual({
    input: {target_scope: 'SECTION', target_section_ids: ['5a', '5b']},
  })
})
