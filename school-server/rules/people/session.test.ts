import {afterEach, beforeEach, expect, test} from 'vitest'
import {type SchoolServer, startSchoolServer} from '../../SchoolServer'
import {TestClient} from '../../testClient'

const phone = '0911000001'
let server: SchoolServer
let stranger: TestClient

beforeEach(async () => {
  server = await startSchoolServer()
  stranger = new TestClient(server.url)
})
afterEach(() => server.close())

const requestCode = () =>
  stranger.ask('mutation ($input: AuthOtpRequestInput!) {authOtpRequest(input: $input) {resend_after}}', {
    input: {phone},
  })

const enterCode = (code: string) =>
  stranger.ask(
    'mutation ($input: AuthOtpLoginInput!) {authOtpLogin(input: $input) {access_token user {id}}}',
    {
      input: {phone, code},
    },
  )

test('a code signs in once, also in Arabic digits', async () => {
  await requestCode()
  expect((await enterCode('١٢٣٤٥٦')).authOtpLogin.user.id).toBeDefined()
  await expect(enterCode('123456')).rejects.toThrow('BAD_USER_INPUT OTP_EXPIRED')
})

test('the fifth wrong code ends the right one too', async () => {
  await requestCode()
  for (let attempt = 1; attempt < 5; attempt++) {
    await expect(enterCode('000000')).rejects.toThrow('BAD_USER_INPUT OTP_INVALID')
  }
  await expect(enterCode('000000')).rejects.toThrow('OTP_MAX_ATTEMPTS')
  await expect(enterCode('123456')).rejects.toThrow('OTP_MAX_ATTEMPTS')
})

test('codes are not sent without end', async () => {
  await requestCode()
  await expect(requestCode()).rejects.toThrow('TOO_MANY_REQUESTS OTP_TOO_SOON')
  await server.control('moveClock', {seconds: 31})
  await requestCode()
  for (const limit of ['OTP_LIMIT_DAILY', 'OTP_LIMIT_MONTHLY']) {
    await server.control('reachCodeLimit', {phone, limit})
    await expect(requestCode()).rejects.toThrow(`TOO_MANY_REQUESTS ${limit}`)
  }
})

test('a session ends when it expires, and an account when it is deactivated', async () => {
  const owner = await TestClient.signIn(server, phone)
  await server.control('deactivate', {phone: '0911000003'})
  await expect(TestClient.signIn(server, '0911000003')).rejects.toThrow('ACCOUNT_DEACTIVATED')
  await server.control('moveClock', {seconds: 31 * 24 * 60 * 60})
  await expect(owner.ask('{userMine {id}}')).rejects.toThrow('UNAUTHENTICATED')
})
