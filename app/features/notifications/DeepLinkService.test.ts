import {beforeEach, expect, test, vi} from 'vitest'
import type {AnnouncementsRepository} from '#/features/announcements/AnnouncementsRepository'
import {DeepLinkService} from '#/features/notifications/DeepLinkService'
import type {ReadMarks} from '#/features/notifications/ReadMarks'
import type {BadgeCountsCubit} from '#/school/notifications/BadgeCountsCubit'
import type {SessionBloc} from '#/session/SessionBloc'
import {SessionCubit} from '#/session/SessionCubit'
import type {SessionUser} from '#/session/SessionState'
import {TrackedTrip} from '#/session/TrackedTrip'
import type {Router} from '#/shell/router/Router'
import {service} from '#/shell/service'
import {StateHolder} from '#/state/StateHolder'

class Progress extends StateHolder<{status: string}> {
  go = (status: string) => this.emit({status})
}

beforeEach(() => {
  vi.useFakeTimers()
  return () => vi.useRealTimers()
})

function openLinks(status = 'authenticated') {
  const opened: unknown[][] = []
  const progress = new Progress({status})
  const session = new SessionCubit()
  const enter = (id: string) => session.update({user: {id, role: 'TEACHER'} as SessionUser})
  if (status !== 'unauthenticated') enter('user-1')
  const router = {
    current: {path: '/supervisor/transport-trip'},
    follow: async (...target: unknown[]) => opened.push(target),
  }
  const announcements = {
    getAnnouncement: async (id: string) => (id === 'a1' ? {id} : Promise.reject(new Error('Not found'))),
  }
  const links = new DeepLinkService(
    session,
    progress as unknown as SessionBloc,
    router as unknown as Router,
    announcements as unknown as AnnouncementsRepository,
    {add: () => {}} as unknown as ReadMarks,
    {refresh: async () => {}} as BadgeCountsCubit,
  )
  const pause = (time = 0) => vi.advanceTimersByTimeAsync(time)
  return {links, opened, progress, session, enter, pause}
}

test('what is tapped before the sign-in opens after it, once, and the last tap counts', async () => {
  const {links, opened, progress, enter, pause} = openLinks('unauthenticated')
  links.handle({category: 'EXCUSE'})
  links.handle({category: 'GALLERY'})
  await pause()
  expect(opened).toEqual([])
  enter('user-1')
  for (const status of ['loading', 'authenticated', 'switching', 'authenticated']) progress.go(status)
  await pause()
  expect(opened).toEqual([['/supervisor/galleries', undefined]])
})

test('where it depends on the school, it waits until that is known, though not for ever', async () => {
  const {links, opened, session, pause} = openLinks()
  const homePositive = {category: 'HOME_POSITIVE', target_student_user_id: 's1'}
  links.handle(homePositive)
  await pause(1000)
  expect(opened).toEqual([])
  session.update({homePositivesEnabled: true, schoolContextLoaded: true, academicContextLoaded: true})
  await pause()
  expect(opened).toEqual([['/supervisor/students/home-positives', {studentUserId: 's1'}]])
  session.update({homePositivesEnabled: false, schoolContextLoaded: false})
  links.handle(homePositive)
  await pause(5000)
  expect(opened[1]).toEqual(['/supervisor/notifications', undefined])
})

test.each([
  ['the same person', 'user-1', 2],
  ['somebody else', 'user-2', 1],
])('when a tap finds the session over, %s is led on after the sign-in: %s', async (_, id, times) => {
  const {links, opened, progress, enter, pause} = openLinks()
  links.handle({category: 'EXCUSE'})
  await pause(1000)
  progress.go('unauthenticated')
  enter(id)
  progress.go('authenticated')
  await pause()
  expect(opened).toEqual(Array(times).fill(['/supervisor/excuses', undefined]))
})

test.each([
  ['is left unopened in the other one', 'user-2', []],
  ['opens when the change fails', 'user-1', [['/supervisor/excuses', undefined]]],
])('what is tapped during a change of school %s', async (_, id, expected) => {
  const {links, opened, progress, enter, pause} = openLinks('switching')
  links.handle({category: 'EXCUSE'})
  enter(id)
  progress.go('authenticated')
  await pause()
  expect(opened).toEqual(expected)
})

test('what is tapped while someone signs out is not shown to whoever comes next', async () => {
  const {links, opened, progress, pause} = openLinks('signingOut')
  links.handle({category: 'EXCUSE'})
  progress.go('authenticated')
  await pause()
  expect(opened).toEqual([])
})

test('a driver who taps on news of his trip stays on its page', async () => {
  const {links, opened, pause} = openLinks()
  const tap = async (category: string) => {
    links.handle({category, entity_id: 'trip'})
    await pause(3000)
  }
  await tap('BUS')
  expect(opened).toHaveLength(1)
  const trip = service(TrackedTrip)
  trip.isRunning = () => true
  await tap('BUS')
  expect(opened).toHaveLength(1)
  await tap('EXCUSE')
  expect(opened).toHaveLength(2)
  trip.isRunning = () => false
})

test('a double tap opens one page, and another notification of the same kind its own', async () => {
  const {links, opened, pause} = openLinks()
  const about = (id: string) => ({category: 'MESSAGE', entity_type: 'ticket', entity_id: id})
  for (const id of ['1', '1', '2']) {
    links.handle(about(id))
    await pause(300)
  }
  expect(opened.map(([, extra]) => extra)).toEqual([{ticketId: '1'}, {ticketId: '2'}])
  await pause(2000)
  links.handle(about('2'))
  await pause()
  expect(opened).toHaveLength(3)
})

test.each([
  [{notification_id: 'a1'}, '/teacher/notifications/detail'],
  [{notification_id: 'unknown'}, '/supervisor/notifications'],
  [{notification_id: 'a1', category: 'ACCOUNT'}, '/profile'],
  [{event: 'MESSAGE_NEW'}, '/teacher/messages'],
  [{category: '', student_user_id: ''}, '/supervisor/notifications'],
])('%j opens %s', async (payload, location) => {
  const {links, opened, pause} = openLinks()
  links.handle(payload)
  await pause()
  expect(opened.map(([place]) => place)).toEqual([location])
})
