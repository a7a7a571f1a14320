/*
 * Runs requests through a `GraphQLApiEndpoint` whose `fetch` is replaced and whose clock is fake,
 * and checks what is sent, repeated, reported and told to the user. `answer` queues replies, and
 * each `fetch` takes the next one. `settle` then drives the clock until the call is over, so
 * pauses and time limits cost no real time. Each test starts with a new endpoint, a stored token
 * and English texts.
 */
import {afterEach, beforeEach, expect, test, vi} from 'vitest'
import {sampleReply} from '#/api/sampleReply'
import {appVersionCheck} from '#/features/app-version/operations.generated'
import {crashReports} from '#/platform/crash-reports'
import {studentDelete, studentUpdate} from '#/school/students/operations.generated'
import {ApiException, RateLimitedException, SessionExpiredException} from '#/session/AppException'
import {GraphQLApiEndpoint} from '#/session/GraphQLApiEndpoint'
import {authSessionsMine} from '#/session/operations.generated'
import {SecureTokenStore} from '#/session/SecureTokenStore'
import {service} from '#/shell/service'
import {LanguageCubit} from '#/shell/texts/LanguageCubit'

const fetch = vi.spyOn(globalThis, 'fetch')
const report = vi.spyOn(crashReports, 'report')
const languages = service(LanguageCubit)

/** As Android's network says it. */
const unanswered = new Error('fetch failed: java.net.SocketTimeoutException: timeout')
const unsent = new Error('fetch failed: java.net.UnknownHostException: Unable to resolve host')

type Answer = object | string | number | 'silent'

/** The server's next answers: a reply's JSON, its text, a status, or none. */
function answer(...answers: Answer[]) {
  for (const next of answers) {
    fetch.mockImplementationOnce(async () => {
      // While these 50 ms last the request is under way, so a test can change the session or the
      // network in between.
      await new Promise(resolve => setTimeout(resolve, 50))
      // Errors and responses are objects too: they must be picked out before `JSON.stringify`,
      // which would make `{}` of them.
      if (next instanceof Error) throw next
      if (next === 'silent') return new Promise(() => {})
      // A body can be read only once, and the same response may be queued twice.
      if (next instanceof Response) return next.clone()
      if (typeof next === 'number') return new Response('<h1>Sorry</h1>', {status: next})
      return new Response(typeof next === 'string' ? next : JSON.stringify(next))
    })
  }
}

const refusal = (message: string, extensions: object = {}) => ({errors: [{message, extensions}], data: null})
const sessions = {data: sampleReply(authSessionsMine)}
const deleted = {data: sampleReply(studentDelete)}

let api: GraphQLApiEndpoint
beforeEach(async () => {
  vi.useFakeTimers()
  vi.clearAllMocks()
  await languages.setLanguage('en')
  // Without a token the endpoint takes every answer as current and never calls `onSessionExpired`.
  await service(SecureTokenStore).write('secret')
  api = new GraphQLApiEndpoint()
})
afterEach(() => {
  // Drops queued answers that a test left over; `clearAllMocks` forgets only the calls.
  fetch.mockReset()
})

/** Runs to the end whatever pauses and time limits lie on the way. */
async function settle<Result>(work: Promise<Result>): Promise<Result> {
  // The work may fail while the timers run, before anybody awaits it; this keeps Node from seeing
  // an unhandled rejection. The caller still gets the error.
  work.catch(() => {})
  await vi.runAllTimersAsync()
  return work
}

const query = () => settle(api.runGraphQLQuery(authSessionsMine))
const mutation = () => settle(api.runGraphQLMutation(studentDelete, {id: '1'}))

test('a request carries the token, the device and the language, and gives the value asked for', async () => {
  answer(sessions)
  expect(await query()).toEqual(sessions.data.authSessionsMine)
  const [address, request] = fetch.mock.calls[0]!
  expect(address).toBe('http://localhost:4310/graphql')
  expect(request!.headers).toMatchObject({
    Authorization: 'Bearer secret',
    'x-app-audience': 'staff',
    'x-device-type': 'web',
    'x-language': 'en',
  })
})

test.each<[string, Answer]>([
  ['the connection broke', unanswered],
  ['no answer came in time', 'silent'],
  ['a part of the answer came', '{"data": {"authSess'],
  ['the server was restarting', 503],
])('a query goes out again when %s; a change, which may have been made, does not', async (_, trouble) => {
  answer(trouble, sessions)
  expect(await query()).toHaveLength(2)
  expect(fetch).toHaveBeenCalledTimes(2)

  fetch.mockClear()
  // If the change did go out again it would meet `deleted` and succeed, and the rejection expected
  // below would not come.
  answer(trouble, deleted)
  await expect(mutation()).rejects.toMatchObject({
    isNetwork: true,
    mayHaveArrived: true,
    message: 'Check your internet connection',
  })
  expect(fetch).toHaveBeenCalledTimes(1)
})

test.each([
  ['was offline', false, unanswered],
  ['found no way to the server', true, unsent],
])(
  'a change goes out again when the device %s: the first cannot have left it',
  async (_, onLine, trouble) => {
    Object.assign(navigator, {onLine})
    answer(trouble, deleted)
    const change = api.runGraphQLMutation(studentDelete, {id: '1'})
    // One millisecond starts the first attempt, which notes whether the device is offline before
    // it sends. Its failure comes at 50 ms, when the device is online again: what counts is the
    // state at the start. In the second case the device is online throughout, and the unresolved
    // host alone proves that nothing left.
    await vi.advanceTimersByTimeAsync(1)
    Object.assign(navigator, {onLine: true})
    expect(await settle(change)).toEqual(deleted.data.studentDelete)
  },
)

test('an answer that keeps coming is waited for', async () => {
  const text = new TextEncoder().encode(JSON.stringify(sessions))
  let sent = 0
  const slowly = new ReadableStream({
    async pull(stream) {
      // Each pause stays under the 20 seconds of silence allowed. More than 200 bytes in pieces of
      // 100 mean at least three pauses, so 45 seconds in all: the limit holds for each silence,
      // not for the whole answer.
      await new Promise(resolve => setTimeout(resolve, 15_000))
      stream.enqueue(text.slice(sent, sent + 100))
      sent += 100
      if (sent >= text.length) stream.close()
    },
  })
  fetch.mockResolvedValueOnce(new Response(slowly))
  expect(await query()).toHaveLength(2)
  expect(sent).toBeGreaterThan(200)
  expect(fetch).toHaveBeenCalledOnce()
})

// The status or code alone does not decide: "Connection refused" within a 500 is no network
// trouble, and a FORBIDDEN that says "already been approved" becomes a CONFLICT. Of a form's
// faults, the one whose field is known is named in the message, the other stands without a name.
test.each<[string, Answer, object]>([
  ['a fault of the server', 500, {message: 'Server error, please try later', isNetwork: false}],
  [
    'a server that has lost its own connections',
    new Response('{"errors": [{"message": "Database: Connection refused"}]}', {status: 500}),
    {message: 'Server error, please try later', isNetwork: false},
  ],
  [
    'a feature that is off',
    refusal('FEATURE_NOT_ENABLED', {code: 'FORBIDDEN'}),
    {code: 'FEATURE_NOT_ENABLED', message: 'This feature is not enabled for your school', isExpected: true},
  ],
  [
    'a thing done before',
    refusal('It has already been approved', {code: 'FORBIDDEN'}),
    {code: 'CONFLICT', mayHaveArrived: false},
  ],
  [
    'technical words',
    refusal('Cannot query field "x"', {status: '404'}),
    {message: 'The requested item was not found'},
  ],
  [
    'a form with two faults',
    refusal('Invalid', {
      code: 'VALIDATION_ERROR',
      errors: [
        {code: 'PHONE_TAKEN', field: 'phone', message: 'Taken'},
        {field: 'unknown', message: 'Too many'},
      ],
    }),
    {message: 'phone: Taken\nToo many', fieldErrors: {phone: 'Taken'}, detailCode: 'PHONE_TAKEN'},
  ],
])('the user is told of %s', async (_, reply, expected) => {
  answer(reply, reply)
  const error = await mutation().catch(error => error)
  expect(error).toBeInstanceOf(ApiException)
  expect(error).toMatchObject(expected)
})

test.each([
  [30, 30],
  ['soon', undefined],
])('too many requests: %s seconds to wait', async (retry_after_seconds, expected) => {
  // The inner error wins over the outer one, in its code as in its words; a wait that is not a
  // number is left out.
  const errors = [{code: 'OTP_LIMIT', message: 'Wait', retry_after_seconds}]
  answer(refusal('Slow down', {code: 'TOO_MANY_REQUESTS', errors}))
  const error = await mutation().catch(error => error)
  expect(error).toBeInstanceOf(RateLimitedException)
  expect(error).toMatchObject({message: 'Wait', code: 'OTP_LIMIT', retryAfterSeconds: expected})
})

test('whoever reads Arabic is never shown the server’s English', async () => {
  await languages.setLanguage('ar')
  answer(refusal('Name is taken', {code: 'CONFLICT'}), refusal('الاسم مستخدم', {code: 'CONFLICT'}))
  await expect(mutation()).rejects.toThrow('هذا موجود من قبل')
  await expect(mutation()).rejects.toThrow('الاسم مستخدم')
})

test('an expired token and a deactivated account end the session', async () => {
  const ended = vi.fn()
  api.onSessionExpired = ended
  const deactivated = {code: 'ACCOUNT_DEACTIVATED', field: 'auth', message: 'Closed'}
  // Here the outer code is only FORBIDDEN; the inner one ends the session and is handed to the
  // handler, while a plain expiry hands over `undefined`.
  answer(refusal('?', {code: 'UNAUTHENTICATED'}), refusal('?', {code: 'FORBIDDEN', errors: [deactivated]}))
  await expect(mutation()).rejects.toThrow('Session expired, please log in again')
  await expect(mutation()).rejects.toThrow('Closed')
  expect(ended.mock.calls).toEqual([[undefined], ['ACCOUNT_DEACTIVATED']])
})

test('nothing of an earlier session comes back, ends this one or goes out again', async () => {
  api.onSessionExpired = () => expect.unreachable()
  for (const late of [sessions, refusal('?', {code: 'UNAUTHENTICATED'}), 503]) {
    answer(late)
    const request = api.runGraphQLQuery(authSessionsMine)
    request.catch(() => {})
    // Lets the request go out before the session changes; its answer comes at 50 ms and is then
    // late. The 503 would otherwise be repeated for a query, which the count of three calls below
    // rules out.
    await vi.advanceTimersByTimeAsync(1)
    api.beginSession()
    await expect(settle(request)).rejects.toBeInstanceOf(SessionExpiredException)
  }
  expect(fetch).toHaveBeenCalledTimes(3)
})

test('what is missing right after a deletion is no fault', async () => {
  const missing = refusal('Not there', {code: 'NOT_FOUND'})
  // The same refusal is judged twice: before any deletion it is a fault, and within the 30 seconds
  // of `deletionGrace` after one it is expected.
  answer(missing, deleted, missing)
  expect(await query().catch(error => error.isExpected)).toBe(false)
  await mutation()
  expect(await query().catch(error => error.isExpected)).toBe(true)
})

test('a reply of another shape is reported, with what was asked for and nothing that tells of anybody', async () => {
  // A number where an object belongs makes reading the reply fail. That is neither a link failure
  // nor a refusal, so it is reported after one attempt. Ids and enum values stay readable in the
  // report; free text and coordinates are masked.
  answer({data: {studentUpdate: 7}})
  const input = {
    id: 'student-7',
    gender: 'FEMALE',
    medical_notes: 'Asthma',
    home_latitude: 33.5,
    custom_fields: [{field_id: 'field-1', value: 'Huda'}],
  } as const
  await expect(settle(api.runGraphQLMutation(studentUpdate, {input}))).rejects.toThrow('Something went wrong')
  const hidden = '***'
  expect(report.mock.calls[0]![1].details).toMatchObject({
    variables: {
      input: {
        id: 'student-7',
        gender: 'FEMALE',
        medical_notes: hidden,
        home_latitude: hidden,
        custom_fields: [{field_id: 'field-1', value: hidden}],
      },
    },
    attempts: 1,
  })
})

test('while the school is being changed nothing else goes out, until it is certain which one it is', async () => {
  const input = {audience: 'STAFF', platform: 'ANDROID', version: '1'} as const
  const undo = vi.fn(async () => {})
  // The first undo fails without a code from the server, so the school stays uncertain: the
  // waiting request is rejected unsent, and the outcome is not remembered. The next request
  // therefore runs `undo` again, which now succeeds, and only then goes out.
  undo.mockRejectedValueOnce(new Error('offline'))
  answer(sessions)
  api.changeSchool(() => Promise.reject(new Error('offline')), undo).catch(() => {})
  await expect(settle(api.runGraphQLQuery(appVersionCheck, {input}))).rejects.toThrow('offline')
  expect(fetch).not.toHaveBeenCalled()
  await query()
  expect(undo).toHaveBeenCalledTimes(2)
  expect(fetch).toHaveBeenCalledOnce()
})
