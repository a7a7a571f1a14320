import {beforeEach, expect, test, vi} from 'vitest'
import {NotificationsBloc} from '#/features/notifications/NotificationsBloc'
import {ReadMarks} from '#/features/notifications/ReadMarks'
import type {BadgeCountsCubit} from '#/school/notifications/BadgeCountsCubit'
import type {NotificationsRepository} from '#/school/notifications/NotificationsRepository'
import {ApiException, AppException} from '#/session/AppException'
import {LogoutHooks} from '#/session/LogoutHooks'
import {RealtimeService} from '#/session/RealtimeService'

beforeEach(() => {
  vi.useFakeTimers()
  return () => vi.useRealTimers()
})

const offline = new AppException('Check your connection', {isNetwork: true})
const gone = new ApiException('This item does not exist', {code: 'NOT_FOUND'})

async function openList(...failures: Error[]) {
  const known = new Set<string>()
  const markSchoolNotificationRead = vi.fn(async (id: string) => {
    const failure = failures.shift()
    if (failure) throw failure
    known.add(id)
  })
  const repository = {
    markSchoolNotificationRead,
    loadSchoolNotifications: async () => {
      const items = ['1', '2'].map(id => ({id, notification_id: id, is_read: known.has(id)}))
      await new Promise(resolve => setTimeout(resolve, 100))
      return {items, total: 2}
    },
  } as unknown as NotificationsRepository
  const badges = {refresh: async () => {}} as BadgeCountsCubit
  const hooks = new LogoutHooks()
  const marks = new ReadMarks(repository, badges, hooks)
  const list = new NotificationsBloc(repository, badges, marks, new RealtimeService())
  const load = () => Promise.all([list.loadAlerts(), vi.advanceTimersByTimeAsync(100)])
  await load()
  const read = () => list.state.alerts.items.filter(({is_read}) => is_read).map(({id}) => id)
  return {marks, hooks, load, read, markSchoolNotificationRead}
}

test('what was opened by its banner is read in the list behind it, also while the line is down', async () => {
  const {marks, load, read, markSchoolNotificationRead} = await openList(offline, offline)
  marks.add('1')
  expect(read()).toEqual(['1'])
  await load()
  expect(read()).toEqual(['1'])
  await vi.advanceTimersByTimeAsync(60_000)
  expect(markSchoolNotificationRead).toHaveBeenCalledTimes(3)
  await load()
  expect(read()).toEqual(['1'])
})

test('what the server refuses, or the next user has not read, is not asked for again', async () => {
  const {marks, hooks, markSchoolNotificationRead} = await openList(gone, offline)
  marks.add('1')
  marks.add('2')
  await vi.advanceTimersByTimeAsync(1000)
  hooks.run()
  await vi.advanceTimersByTimeAsync(600_000)
  expect(markSchoolNotificationRead).toHaveBeenCalledTimes(2)
})
