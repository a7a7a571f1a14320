import {afterEach, beforeEach, expect, test, vi} from 'vitest'
import {AppException} from '#/session/AppException'
import {sendOrFind} from '#/session/sendOrFind'

interface Post {
  readonly id: string
  readonly text: string
  readonly created_at: string
}

let count = 0
let posts: readonly Post[]
let isOnline: boolean

const lost = new AppException('lost', {isNetwork: true, mayHaveArrived: true})

const add = (text: string): Post => {
  const post = {id: `post-${++count}`, text, created_at: new Date().toISOString()}
  posts = [post, ...posts]
  return post
}

const list = async () => {
  if (!isOnline) throw lost
  return posts
}

/** `answer` says what becomes of the request. */
const send = (text: string, answer: 'heard' | 'lost' | 'never there' | 'refused') => {
  const request = async () => {
    if (answer === 'refused') throw new AppException('refused')
    const post = answer === 'never there' ? undefined : add(text)
    if (answer !== 'heard' || !post) throw lost
    return post
  }
  return Promise.all([
    sendOrFind(request, list, post => post.text === text).catch((error: Error) => error.message),
    vi.runAllTimersAsync(),
  ]).then(([outcome]) => (typeof outcome === 'string' ? outcome : outcome.id))
}

beforeEach(() => {
  vi.useFakeTimers()
  posts = []
  isOnline = true
})
afterEach(() => vi.useRealTimers())

test('what arrived although its answer was lost is found, and nothing else is taken for it', async () => {
  const earlier = add('Thank you!')
  vi.advanceTimersByTime(60_000)
  expect(await send('Thank you!', 'never there')).toBe('lost')
  const first = await send('Thank you!', 'lost')
  expect(first).toBe(posts[0]!.id)
  expect(first).not.toBe(earlier.id)
  // The message before has the same text, and is known to have arrived: this one never left.
  expect(await send('Thank you!', 'never there')).toBe('lost')
  expect(await send('Thank you!', 'heard')).not.toBe(first)
  expect(await send('Thank you!', 'never there')).toBe('lost')
})

test.each([
  ['refused', 'refused', true],
  ['lost', 'lost', false],
] as const)(
  'what was %s is not called sent where nobody can know that it was',
  async (answer, told, online) => {
    add('Trip')
    isOnline = online
    expect(await send('Trip', answer)).toBe(told)
  },
)
