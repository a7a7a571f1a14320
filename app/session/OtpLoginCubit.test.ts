/*
 * Tests how OtpLoginCubit moves between its two steps when answers come late, get lost or are
 * refused by a limit. Each test makes a new cubit around one shared session, whose requestOtp is
 * replaced by a spy. A test sets the spy's answer before it asks for a code, then compares the
 * cubit's state.
 */
import {expect, test, vi} from 'vitest'
import {ApiException, RateLimitedException} from '#/session/AppException'
import {OtpLoginCubit} from '#/session/OtpLoginCubit'
import {SessionBloc} from '#/session/SessionBloc'

const session = new SessionBloc()
const requestOtp = vi.spyOn(session, 'requestOtp')
const sent = {resend_after: 30, expires_in: 300, debug_code: null, __typename: 'OtpChallenge'}
/**
 * The request failed on the network, yet the server may have received it and sent a code.
 */
const lostAnswer = new ApiException('', {isNetwork: true, mayHaveArrived: true})

test('a code for a number that was given up does not come back to it', async () => {
  const login = new OtpLoginCubit(async () => session)
  let answer = (_: typeof sent) => {}
  requestOtp.mockImplementationOnce(() => new Promise(resolve => (answer = resolve)))
  const request = login.requestCode('0911000001')
  // requestCode waits for the session before it calls requestOtp. Until then `answer` is still the
  // empty function, and calling it would leave the request open for good.
  await vi.waitFor(() => expect(requestOtp).toHaveBeenCalled())
  login.backToPhone()
  answer(sent)
  // backToPhone has raised the visit counter from 0 to 1, so the late answer no longer matches the
  // visit it began with.
  expect(await request).toBe(false)
  expect(login.state).toMatchObject({step: 'phone', isSending: false})
})

test.each([
  ['OTP_LIMIT_DAILY', undefined, {limitMessage: 'Tomorrow', step: 'phone'}, 0],
  // The program was ended while its user looked for the code: one was sent, and can be entered.
  ['OTP_TOO_SOON', 90, {limitMessage: undefined, step: 'code'}, 90],
  [undefined, undefined, {limitMessage: undefined, step: 'code'}, 60],
])('the limit %s with %s seconds to wait', async (code, seconds, state, wait) => {
  // With the clock at 0, resendAt is exactly the wait in milliseconds: 90 seconds give 90,000, and
  // a missing number falls back to 60, which gives 60,000. The daily limit sets no wait and leaves
  // 0.
  vi.useFakeTimers({now: 0})
  const login = new OtpLoginCubit(async () => session)
  requestOtp.mockRejectedValueOnce(new RateLimitedException('Tomorrow', code, seconds))
  await expect(login.requestCode('0911000001')).rejects.toThrow('Tomorrow')
  expect(login.state).toMatchObject({...state, resendAt: wait * 1000})
})

test('a code that is used up stays so until another one is sent', async () => {
  const login = new OtpLoginCubit(async () => session)
  requestOtp.mockResolvedValue(sent)
  await login.requestCode('0911000001')
  login.onVerifyFailure('OTP_INVALID')
  expect(login.state.codeBlocked).toBe(false)
  login.onVerifyFailure('OTP_EXPIRED')
  expect(login.state.codeBlocked).toBe(true)
  await login.requestCode('0911000001')
  expect(login.state.codeBlocked).toBe(false)
  login.onVerifyFailure('OTP_EXPIRED')
  // The lost answer still rejects, but the block is lifted before the error is thrown on.
  requestOtp.mockRejectedValueOnce(lostAnswer)
  await login.requestCode('0911000001').catch(() => {})
  expect(login.state.codeBlocked, 'the next one may have come').toBe(false)
})

test.each([
  [
    'was given up',
    async (login: OtpLoginCubit) => {
      requestOtp.mockResolvedValueOnce(sent)
      await login.requestCode('0911000001')
      login.backToPhone()
    },
  ],
  [
    'came although the answer was lost',
    async (login: OtpLoginCubit) => {
      requestOtp.mockRejectedValueOnce(lostAnswer)
      await login.requestCode('0911000001').catch(() => {})
    },
  ],
])('a code that %s can be entered though no other is sent today', async (_, ask) => {
  // Both ways of asking leave 0911000001 remembered as the number that a code was sent to,
  // although the step is `phone`.
  const login = new OtpLoginCubit(async () => session)
  await ask(login)
  expect(login.state.step).toBe('phone')
  // Unlike the answers above, this one holds for both requests below.
  requestOtp.mockRejectedValue(new RateLimitedException('Wait', 'OTP_LIMIT_DAILY', undefined))
  await expect(login.requestCode('0911000002')).rejects.toThrow('Wait')
  expect(login.state.step).toBe('phone')
  // The other number stayed on the first step because the limit message is set and no code went to
  // it. This one matches the remembered number, so the step changes although the request rejects.
  await expect(login.requestCode('0911000001')).rejects.toThrow('Wait')
  expect(login.state.step).toBe('code')
})
