import {beforeEach, expect, test, vi} from 'vitest'
import {InAppNotificationPresenter} from '#/features/notifications/InAppNotificationPresenter'
import type {NotificationsRepository} from '#/school/notifications/NotificationsRepository'
import {LogoutHooks} from '#/session/LogoutHooks'
import {RealtimeService} from '#/session/RealtimeService'

const banners = vi.hoisted(() => ({showNotificationBanner: vi.fn(), showPushBanner: vi.fn()}))
vi.mock('#/features/notifications/notificationBanner', () => banners)

const now = Date.parse('2026-03-01T08:00:03Z')

beforeEach(() => {
  vi.clearAllMocks()
  vi.useFakeTimers({now})
  return () => vi.useRealTimers()
})

interface Row {
  readonly id: string
  readonly category?: string
  readonly age?: number
  readonly is_read?: boolean
}

const present = (...rows: Row[]) => presentOver(new RealtimeService(), ...rows)

function presentOver(realtime: RealtimeService, ...rows: Row[]) {
  const items = rows.map(({id, category = 'GRADE', age = 0, is_read = false}) => ({
    notification_id: id,
    is_read,
    created_at: new Date(now - age * 1000).toISOString(),
    notification: {category},
  }))
  const loadSchoolNotifications = vi.fn(async (offset: number, _category, limit: number) => ({
    items: items.slice(offset, offset + limit),
    total: items.length,
  }))
  const repository = {loadSchoolNotifications}
  const hooks = new LogoutHooks()
  const presenter = new InAppNotificationPresenter(
    repository as unknown as NotificationsRepository,
    realtime,
    hooks,
  )
  presenter.start()
  const hear = async () => {
    realtime.notifications.emit()
    await vi.advanceTimersByTimeAsync(2000)
  }
  return {presenter, realtime, hooks, hear, loadSchoolNotifications}
}

test('marks that attendance follows at once are news as well, and what was there before is not', async () => {
  const {realtime, hear} = present(
    {id: '1', category: 'ATTENDANCE'},
    {id: '2', category: 'GRADE', age: 1},
    {id: '3', category: 'ATTENDANCE', age: 2},
    {id: '4', category: 'FEES', age: 63},
  )
  const heard: (string | undefined)[] = []
  realtime.categories.listen(category => heard.push(category))
  await hear()
  await hear()
  // The server's event for a vote is the same: pages hear of news once.
  expect(heard).toEqual(['ATTENDANCE', 'GRADE'])
})

test('all is heard of that came while there was no line, not only the latest', async () => {
  const {realtime, hear, loadSchoolNotifications} = present(
    {id: '3', category: 'ANNOUNCEMENT'},
    {id: '2', category: 'ATTENDANCE', age: 1800},
    {id: '1', category: 'FEES', age: 3600},
  )
  const {items, total} = await loadSchoolNotifications(0, undefined, 10)
  loadSchoolNotifications.mockResolvedValueOnce({items: items.slice(2), total})
  await hear()
  const heard: (string | undefined)[] = []
  realtime.categories.listen(category => heard.push(category))
  await hear()
  expect(heard).toEqual(['ANNOUNCEMENT', 'ATTENDANCE'])
})

test('an excuse among a hundred notices is heard of', async () => {
  const marks = Array.from({length: 100}, (_, index) => ({id: `mark-${index}`}))
  const {realtime, hear} = present(...marks, {id: 'excuse', category: 'EXCUSE', age: 1})
  const heard: (string | undefined)[] = []
  realtime.categories.listen(category => heard.push(category))
  await hear()
  expect(heard).toContain('EXCUSE')
})

test('the stream and a push message tell of the same notification: one banner, and one for the next user', async () => {
  const {presenter, hooks, hear} = present({id: '1'})
  await presenter.showForPush({id: 'm', data: {notification_id: '1', category: 'GRADE'}})
  await hear()
  expect(banners.showPushBanner).toHaveBeenCalledTimes(1)
  expect(banners.showNotificationBanner).not.toHaveBeenCalled()
  hooks.run()
  await hear()
  await hear()
  expect(banners.showNotificationBanner).toHaveBeenCalledTimes(1)
})

test.each([
  ['has been read elsewhere', {id: '1', is_read: true}],
  ['is of yesterday, when the connection comes back', {id: '1', age: 86_400}],
])('what %s is no news', async (_, row) => {
  await present(row).hear()
  expect(banners.showNotificationBanner).not.toHaveBeenCalled()
})

test.each([
  ['what came while the first page was loading is told', 1, 1],
  ['what was there before is not', 60, 0],
])('to whoever opens the program, %s', async (_, age, count) => {
  const {realtime, hear} = present({id: '1', age})
  Object.assign(realtime, {startedAt: now - 2000, openedAt: now})
  await hear()
  // A parent has voted, for which the server sends the same event.
  await hear()
  expect(banners.showNotificationBanner).toHaveBeenCalledTimes(count)
})

test('what was there before is no news later either, when the line was quicker than the program', async () => {
  const realtime = Object.assign(new RealtimeService(), {startedAt: now - 2000, openedAt: now - 1000})
  const {hear} = presentOver(realtime, {id: '1', age: 60})
  await vi.advanceTimersByTimeAsync(5000)
  await hear()
  expect(banners.showNotificationBanner).not.toHaveBeenCalled()
})

test('news is asked for again when the line fails, but not for the next user', async () => {
  const {realtime, hooks, hear, loadSchoolNotifications} = present({id: '1'})
  const heard = vi.fn()
  realtime.categories.listen(heard)
  loadSchoolNotifications.mockRejectedValueOnce(new Error('no network'))
  await hear()
  expect(heard).not.toHaveBeenCalled()
  await vi.advanceTimersByTimeAsync(7000)
  expect(heard).toHaveBeenCalledWith('GRADE')

  loadSchoolNotifications.mockRejectedValueOnce(new Error('no network'))
  await hear()
  const {length} = loadSchoolNotifications.mock.calls
  hooks.run()
  await vi.advanceTimersByTimeAsync(7000)
  expect(loadSchoolNotifications).toHaveBeenCalledTimes(length)
})
