import {beforeEach, expect, test, vi} from 'vitest'
import {lifecycle} from '#/platform/lifecycle'
import {BadgeCountsCubit} from '#/school/notifications/BadgeCountsCubit'
import type {NotificationsRepository} from '#/school/notifications/NotificationsRepository'
import {RealtimeService} from '#/session/RealtimeService'

let goTo: (place: 'foreground' | 'background') => void = () => {}

beforeEach(() => {
  vi.useFakeTimers()
  vi.spyOn(lifecycle, 'listen').mockImplementation(listener => {
    goTo = place => listener(place === 'foreground')
    return () => {}
  })
  return () => vi.useRealTimers()
})

/** Each answer counts one more unread alert than the one before. */
function openBadges() {
  const load = vi.fn(async () => ({alerts_unread: load.mock.calls.length}))
  const realtime = new RealtimeService()
  const badges = new BadgeCountsCubit({loadBadgeCounts: load} as unknown as NotificationsRepository, realtime)
  return {badges, load, realtime}
}

const answers = () => vi.advanceTimersByTimeAsync(0)

test('while claimed, the counts follow the stream and the clock; afterwards nothing is asked', async () => {
  const {badges, load, realtime} = openBadges()
  const releases = [badges.claim(), badges.claim()]
  await answers()
  expect(load).toHaveBeenCalledTimes(1)
  realtime.messages.emit()
  await answers()
  expect(badges.state.alerts_unread).toBe(2)
  releases[0]!()
  await vi.advanceTimersByTimeAsync(60_000)
  expect(badges.state.alerts_unread).toBe(3)
  releases[1]!()
  expect(badges.state.alerts_unread).toBe(0)
  realtime.messages.emit()
  await vi.advanceTimersByTimeAsync(180_000)
  expect(load).toHaveBeenCalledTimes(3)
})

test('ten refreshes during one request make one more request', async () => {
  const {badges, load} = openBadges()
  for (let time = 0; time < 11; time++) void badges.refresh()
  await answers()
  expect(load).toHaveBeenCalledTimes(2)
})

test('an answer that comes after the last claim is dropped, a failure keeps the counts', async () => {
  const {badges, load} = openBadges()
  const release = badges.claim()
  void badges.refresh()
  release()
  await answers()
  expect(badges.state.alerts_unread).toBe(0)
  badges.claim()
  await answers()
  load.mockRejectedValueOnce(new Error('no connection'))
  await badges.refresh()
  expect(badges.state.alerts_unread).toBe(2)
})

test('in the background nothing is asked; coming back asks at once', async () => {
  const {badges, load} = openBadges()
  badges.claim()
  goTo('background')
  await vi.advanceTimersByTimeAsync(600_000)
  expect(load).toHaveBeenCalledTimes(1)
  goTo('foreground')
  await answers()
  expect(load).toHaveBeenCalledTimes(2)
})

test('an alert is told when it comes, not when the counts are first known', async () => {
  const {badges} = openBadges()
  const heard = vi.fn()
  badges.alerted.listen(heard)
  const release = badges.claim()
  await answers()
  expect(heard).not.toHaveBeenCalled()
  await badges.refresh()
  expect(heard).toHaveBeenCalledTimes(1)
  release()
  badges.claim()
  await answers()
  expect(heard).toHaveBeenCalledTimes(1)
})
