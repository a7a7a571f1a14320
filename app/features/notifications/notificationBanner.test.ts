import {expect, test, vi} from 'vitest'
import {ReadMessages} from '#/features/messaging/ReadMessages'
import {showNotificationBanner} from '#/features/notifications/notificationBanner'
import type {SchoolNotificationItem} from '#/school/notifications/NotificationsRepository'
import {service} from '#/shell/service'

const {showInAppBanner} = vi.hoisted(() => ({showInAppBanner: vi.fn()}))
vi.mock('#/components/floating/showInAppBanner', () => ({showInAppBanner}))

test('what is written in the ticket before one’s eyes needs no banner, what comes in others does', () => {
  const bannersOf = (entity_id: string) => {
    showInAppBanner.mockClear()
    const notification = {title: 'Mazen', category: 'MESSAGE', entity_type: 'ticket', entity_id}
    showNotificationBanner({notification, notification_id: 'n1'} as SchoolNotificationItem)
    return showInAppBanner.mock.calls.length
  }
  const leave = service(ReadMessages).watch({conversationId: 't1'})
  expect(['t1', 't2'].map(bannersOf)).toEqual([0, 1])
  leave()
  expect(bannersOf('t1')).toBe(1)
})
