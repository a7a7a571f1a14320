/*
 * Runs the push receiver against a scripted phone and checks what appears when the program is
 * open, when it is not, and when nobody is signed in. The place of the program is set through a
 * spy on the lifecycle, and the banners are mocked, so system notifications and banners can be
 * told apart. Each test starts with a stored token and an empty list of shown notifications. The
 * last test follows the "Seen" button down to the request that it sends.
 */
import {beforeEach, expect, test, vi} from 'vitest'
import {markSeenAction} from '#/features/notifications/markNotificationSeenInBackground'
import {pushReceiver} from '#/features/notifications/pushReceiver'
import {lifecycle} from '#/platform/lifecycle'
import {notifications} from '#/platform/notifications'
import {push} from '#/platform/push'
import type {PushMessage} from '#/platform/push/PushService'
import {ScriptedPhone} from '#/platform/push/ScriptedPhone'
import {secureStorage} from '#/platform/secure-storage'
import {RealtimeService} from '#/session/RealtimeService'
import {SecureTokenStore} from '#/session/SecureTokenStore'
import {forgetServices, service} from '#/shell/service'

/**
 * Vitest lifts vi.mock above the imports, so the functions that its factory returns have to be
 * made in vi.hoisted to exist by then.
 */
const banners = vi.hoisted(() => ({showNotificationBanner: vi.fn(), showPushBanner: vi.fn()}))
vi.mock('#/features/notifications/notificationBanner', () => banners)

const phone = new ScriptedPhone(push, notifications)
const place = vi.spyOn(lifecycle, 'isInForeground', 'get')

beforeEach(async () => {
  forgetServices()
  vi.clearAllMocks()
  phone.shown.clear()
  // The receiver drops every message while the token is missing, so the tests begin signed in and
  // those about a signed-out phone clear it themselves.
  await service(SecureTokenStore).write('token-1')
})

const shown = () => [...phone.shown.values()]
/**
 * The body as it arrives, with an invisible first character and asterisks for bold; the
 * notification must read "Bring water".
 */
const marked = '\u2063*Bring* water'

test.each<[string, Partial<PushMessage>, object[]]>([
  [
    'a message is drawn as plain text on the channel of all',
    {data: {title: 'Trip', body: marked, event_key: 'attendance.absent', notification_id: 'n1'}},
    [{id: 'n1', title: 'Trip', text: 'Bring water', channel: 'general'}],
  ],
  [
    'a bus that waits rings on a channel of its own, without a button',
    {data: {title: 'Bus', event_key: 'bus.at_stop'}},
    [{id: 'message-1', channel: 'bus_waiting_v2'}],
  ],
  ['what the system shows itself is not drawn again', {notification: {title: 'A'}, data: {title: 'A'}}, []],
  ['what has no title is for the program alone', {data: {title: '', event: 'NOTIFICATION_NEW'}}, []],
])('unseen: %s', async (_, message, drawn) => {
  place.mockReturnValue(false)
  await phone.deliver(pushReceiver, message)
  // The same message comes twice and must still leave one notification, because both deliveries
  // have the same id: 'n1' from the data, or 'message-1' from the message itself where the data
  // has none.
  await phone.deliver(pushReceiver, message)
  expect(shown()).toEqual(drawn.map(one => expect.objectContaining(one)))
  expect(shown().every(({action}) => !action)).toBe(true)
})

test.each([true, false])('a phone that nobody is signed in on shows nothing (open: %s)', async isOpen => {
  place.mockReturnValue(isOpen)
  await service(SecureTokenStore).clear()
  await phone.deliver(pushReceiver, {data: {title: 'Rami is absent', event_key: 'bus.near_home'}})
  expect(shown()).toEqual([])
  expect(banners.showPushBanner).not.toHaveBeenCalled()
})

test('a locked phone, which does not say whether somebody is signed in, shows it', async () => {
  place.mockReturnValue(false)
  forgetServices()
  // The receiver does not catch this error, so the token store itself has to answer that the token
  // is not missing.
  vi.spyOn(secureStorage, 'read').mockRejectedValueOnce(new Error('The phone is locked'))
  await phone.deliver(pushReceiver, {data: {title: 'Trip'}})
  expect(shown()).toMatchObject([{title: 'Trip'}])
})

test('the open program tells by a banner; of a bus by its sound, with a button; of a chat by its list', async () => {
  place.mockReturnValue(true)
  const heard: string[] = []
  const {messages, notifications: news} = service(RealtimeService)
  messages.listen(() => heard.push('message'))
  news.listen(() => heard.push('notification'))

  await phone.deliver(pushReceiver, {data: {event: 'MESSAGE_NEW', event_key: 'bus.near_home', title: 'Hi'}})
  // The bus key is there on purpose: MESSAGE_NEW ends the handling before the channel is looked
  // up, so neither a notification nor a banner may appear.
  expect([heard, shown(), banners.showPushBanner.mock.calls]).toEqual([['message'], [], []])

  await phone.deliver(pushReceiver, {data: {event: 'NOTIFICATION_NEW', title: 'New mark'}})
  expect(banners.showPushBanner).toHaveBeenCalledTimes(1)

  await phone.deliver(pushReceiver, {
    data: {event: 'NOTIFICATION_NEW', event_key: 'bus.near_home', title: 'Near'},
  })
  // The count stays at one from the message before, which shows that a bus event with a channel
  // goes past the banner.
  expect(banners.showPushBanner).toHaveBeenCalledTimes(1)
  expect(shown()).toMatchObject([{title: 'Near', channel: 'bus_near', action: {id: markSeenAction}}])
  // Two messages with NOTIFICATION_NEW have come by now, yet the listener is expected to have run
  // once.
  expect(heard).toEqual(['message', 'notification'])
})

test('"Seen" marks the notification as read with nothing but the token; without one it does nothing', async () => {
  const request = vi.spyOn(globalThis, 'fetch').mockResolvedValue(new Response())
  await pushReceiver.onAction(markSeenAction, {notification_id: 'n1'})
  await pushReceiver.onAction(markSeenAction, {})
  await service(SecureTokenStore).clear()
  await pushReceiver.onAction(markSeenAction, {notification_id: 'n1'})
  // Of the three taps only the first has both an id and a token; the second lacks the id and the
  // third the token.
  expect(request).toHaveBeenCalledTimes(1)
  const [address, options] = request.mock.calls[0]!
  expect(address).toMatch(/\/graphql$/)
  expect(options!.headers).toMatchObject({Authorization: 'Bearer token-1'})
  expect(JSON.parse(options!.body as string).variables).toEqual({id: 'n1'})
})
