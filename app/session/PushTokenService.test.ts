/*
 * Runs PushTokenService against a school server with a scripted phone in place of the real push
 * platform. The tests sign users in and out, make the server slow or failing, and then ask it
 * which user each token belongs to. The server and the phone live through the whole file, so
 * tokens and the phone's address carry over from one test to the next, while the services are
 * forgotten before each test.
 */
import {afterAll, beforeAll, beforeEach, expect, test, vi} from 'vitest'
import {lifecycle} from '#/platform/lifecycle'
import {notifications} from '#/platform/notifications'
import {push} from '#/platform/push'
import {ScriptedPhone} from '#/platform/push/ScriptedPhone'
import {GraphQLApiEndpoint} from '#/session/GraphQLApiEndpoint'
import {pushTokenRegister} from '#/session/operations.generated'
import {PushTokenService} from '#/session/PushTokenService'
import {SessionBloc} from '#/session/SessionBloc'
import {SessionCubit} from '#/session/SessionCubit'
import {forgetServices, service} from '#/shell/service'
import {settings} from '#/shell/settings'
import {type SchoolServer, startSchoolServer} from '../../school-server/SchoolServer'

const owner = '0911000001'
const teacher = '0911000003'

const phone = new ScriptedPhone(push, notifications)
let server: SchoolServer

beforeAll(async () => {
  server = await startSchoolServer()
})
afterAll(() => server.close())

beforeEach(() => {
  vi.spyOn(lifecycle, 'listen').mockReturnValue(() => {})
  settings.apiUrl = server.url
  forgetServices()
})

const signIn = (phoneNumber: string) => service(SessionBloc).signIn(phoneNumber, 'school-demo')
const addressees = async () => (await server.control('pushTokens')) as {token: string; user_id: string}[]
const currentId = () => service(SessionCubit).state.user!.id

test('a phone hears of what concerns the one who is signed in, and of nobody after the sign-out', async () => {
  await signIn(owner)
  // register does nothing before start has been called. No test calls start, so that is left to
  // the sign-in.
  await service(PushTokenService).register()
  expect(await addressees()).toEqual([{token: 'phone-1', user_id: currentId()}])

  // Its address changes, and the user leaves before the server knows of it.
  const registrations = vi.spyOn(service(GraphQLApiEndpoint), 'runGraphQLMutation')
  // The delay keeps the registration of phone-2 under way while the user signs out. deleteToken
  // has to wait for it, or the token would reach the server after its deletion.
  await server.control('addFault', {on: 'PushTokenRegister', delayMs: 300, times: 1})
  phone.changeAddress('phone-2')
  // Signing out earlier could stop the service before the request is made, and the overlap would
  // not be tested.
  await vi.waitUntil(() => registrations.mock.calls.some(([asked]) => asked === pushTokenRegister), 30_000)
  await service(SessionBloc).logout()
  expect((await addressees()).map(({token}) => token)).not.toContain('phone-2')

  await signIn(teacher)
  await service(PushTokenService).register()
  expect(await addressees()).toContainEqual({token: 'phone-2', user_id: currentId()})
})

test('asked three times while it registers, it registers once', async () => {
  await signIn(owner)
  await service(PushTokenService).register()
  const requests = vi.spyOn(service(GraphQLApiEndpoint), 'runGraphQLMutation')
  const tokens = service(PushTokenService)
  // The first call starts the loop and the other two mark it stale, so it goes round once more.
  // That second round finds the same session and token as the one just registered and sends
  // nothing.
  await Promise.all([1, 2, 3].map(() => tokens.register()))
  expect(requests).toHaveBeenCalledTimes(1)
})

test('on a bad line the device is registered later, and then hears nothing more of whoever had it before', async () => {
  await signIn(owner)
  await service(PushTokenService).register()
  const readers = async () =>
    (await addressees()).filter(one => one.token === phone.address).map(one => one.user_id)
  const before = currentId()
  // The deletion fails, so the server still has the token under the user before.
  await server.control('addFault', {on: 'PushTokenDelete', status: 503, times: 2})
  await service(SessionBloc).logout()

  // Only the timeouts are faked, and they move on with real time, so that requests and polling go
  // on while the long pause can be skipped.
  vi.useFakeTimers({shouldAdvanceTime: true, toFake: ['setTimeout', 'clearTimeout']})
  try {
    await server.control('addFault', {on: 'PushTokenRegister', status: 503, times: 1})
    const requests = vi.spyOn(service(GraphQLApiEndpoint), 'runGraphQLMutation')
    await signIn(teacher)
    await vi.waitFor(() => expect(requests).toHaveBeenCalled())
    // Waits for the first registration to fail, as only then is the next attempt planned.
    await expect(requests.mock.results[0]!.value).rejects.toThrow()
    expect(await readers()).toEqual([before])
    // The pause after the first failure: 15,000 ms times 2 to the power of 0.
    await vi.advanceTimersByTimeAsync(15_000)
    await vi.waitFor(async () => expect(await readers()).toEqual([currentId()]))
  } finally {
    vi.useRealTimers()
  }
})
