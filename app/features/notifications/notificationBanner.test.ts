import {expect, test, vi} from 'vitest'
import {showNotificationBanner} from '#/features/notifications/notificationBanner'
import type {SchoolNotificationItem} from '#/school/notifications/NotificationsRepository'
import {SessionCubit} from '#/session/SessionCubit'
import type {SessionUser} from '#/session/SessionState'
import {Router} from '#/shell/router/Router'
import {provideService, service} from '#/shell/service'

const {showInAppBanner} = vi.hoisted(() => ({showInAppBanner: vi.fn()}))
vi.mock('#/components/floating/showInAppBanner', () => ({showInAppBanner}))

test('what is written in the ticket that is open needs no banner, what comes in others does', () => {
  service(SessionCubit).update({user: {id: 'u1', role: 'TEACHER'} as SessionUser})
  const current = {path: '/teacher/messages/ticket', extra: {ticketId: 't1'}}
  provideService(Router, {current} as Router)
  const bannersOf = (entity_id: string) => {
    showInAppBanner.mockClear()
    const notification = {title: 'Mazen', category: 'MESSAGE', entity_type: 'ticket', entity_id}
    showNotificationBanner({notification, notification_id: 'n1'} as SchoolNotificationItem)
    return showInAppBanner.mock.calls.length
  }
  expect(['t1', 't2'].map(bannersOf)).toEqual([0, 1])
})
