import {afterEach, beforeEach, expect, test, vi} from 'vitest'
import {setSchoolClock} from '#/session/schoolNow'
import '#/platform/testBrowser'
import {lifecycle} from '#/platform/lifecycle'
import {preferences} from '#/platform/preferences'
import {AppException} from '#/session/AppException'
import {SessionCubit} from '#/session/SessionCubit'
import type {SessionUser} from '#/session/SessionState'
import {Unsent, type UnsentInput} from '#/session/Unsent'
import {forgetUnsent, hasUnsent} from '#/session/unsentShelf'
import {service} from '#/shell/service'

const notes = new Unsent<string, string>('notes', 2)

const signIn = (id: string | undefined) => service(SessionCubit).reset(id ? {user: {id} as SessionUser} : {})

type Note = UnsentInput<string, string>

/** Opens the page again, and leaves it as it found it. */
function find(place: string): string | undefined {
  const input = notes.open(place)
  input.close()
  return input.found
}

let leaveScreen: () => void

beforeEach(() => {
  vi.spyOn(lifecycle, 'listen').mockImplementation(listener => {
    leaveScreen = () => listener(false)
    return () => {}
  })
  for (const key of preferences.keys()) preferences.remove(key)
  vi.useFakeTimers({now: new Date(2026, 2, 10, 9)})
  signIn('huda')
})
afterEach(() => vi.useRealTimers())

const refuse = () => Promise.reject(new Error('no network'))

test.each<[string, (input: Note) => unknown, string | undefined]>([
  ['is there after the program ended', () => vi.advanceTimersByTimeAsync(1000), 'Bring a ruler'],
  ['is there when the phone ends the program at once', () => leaveScreen(), 'Bring a ruler'],
  ['is gone once it was sent', input => input.send(async () => {}), undefined],
  ['is there when its page has gone', input => input.close(), 'Bring a ruler'],
  [
    'is gone when its user gave it up, whatever its page does then',
    input => {
      leaveScreen()
      input.giveUp()
      input.keep(() => 'Bring a ruler and a pen')
      input.close()
      return vi.advanceTimersByTimeAsync(1000)
    },
    undefined,
  ],
  ['is there when it could not be sent', input => input.send(refuse).catch(() => {}), 'Bring a ruler'],
  [
    'is there when it could not be sent after its page was left',
    input => {
      const sending = input.send(refuse)
      input.close()
      return sending.catch(() => {})
    },
    'Bring a ruler',
  ],
  [
    'is given up when it could not be sent and its page is left then',
    async input => {
      await input.send(refuse).catch(() => {})
      input.giveUp()
    },
    undefined,
  ],
  [
    'is there when the session ended, whatever its page does then',
    input => {
      signIn(undefined)
      input.keep(() => '')
      input.giveUp()
      signIn('huda')
    },
    'Bring a ruler',
  ],
  [
    'and was written further while it was sent is there',
    async input => {
      await input.send(async () => input.keep(() => 'Bring a ruler and a pen'))
      await vi.advanceTimersByTimeAsync(1000)
    },
    'Bring a ruler and a pen',
  ],
  [
    'and was written further and stored while it was sent is there',
    input =>
      input.send(async () => {
        input.keep(() => 'Bring a ruler and a pen')
        leaveScreen()
      }),
    'Bring a ruler and a pen',
  ],
  [
    'is there when its page found something missing',
    input => input.send(async () => false, Boolean),
    'Bring a ruler',
  ],
  [
    'is no longer there after its days',
    () => {
      leaveScreen()
      vi.setSystemTime(new Date(2026, 2, 12, 9, 1))
    },
    undefined,
  ],
])('what was typed %s', async (_, happen, found) => {
  const input = notes.open('5a')
  input.keep(() => 'Bring a ruler')
  await happen(input)
  expect(find('5a')).toBe(found)
})

test('whoever typed it finds it, where it was typed, and in the school in which they did', () => {
  notes.open('5a').keep(() => 'Bring a ruler')
  expect(find('5b')).toBeUndefined()
  signIn('huda-elsewhere')
  expect(find('5a')).toBeUndefined()
  notes.open('5a').keep(() => 'The bus is late')
  signIn('huda')
  expect(find('5a')).toBe('Bring a ruler')
})

test('what is new begins with nothing, and what was begun before waits until it is wanted', async () => {
  const waiting = () => notes.waiting('5a').map(({content}) => content)
  const first = notes.begin('5a')
  first.keep(() => 'Bring a ruler')
  leaveScreen()
  expect(waiting(), 'it is still being written').toEqual([])
  let fail = (_: Error) => {}
  const sending = first.send(() => new Promise<void>((_, reject) => (fail = reject)))
  first.close()
  expect(waiting(), 'it is on its way').toEqual([])

  const second = notes.begin('5a')
  expect(second.found).toBeUndefined()
  second.keep(() => 'The bus is late')
  fail(new Error('no network'))
  await sending.catch(() => {})
  await second.send(async () => {})
  expect(waiting()).toEqual(['Bring a ruler'])
  expect([notes.waiting('5b'), notes.waiting()]).toMatchObject([[], [{place: '5a'}]])
  const {key} = notes.waiting('5a')[0]!
  expect(notes.begin('5b', key).found).toBeUndefined()
  expect(notes.begin('5a', key).found).toBe('Bring a ruler')
  expect(waiting()).toEqual([])
})

test.each(['close', 'giveUp'] as const)('after `%s` the next one knows of a lost answer', async leave => {
  const lose = () => Promise.reject(new AppException('lost', {mayHaveArrived: true}))
  const start = Date.now()
  const first = notes.begin('5a')
  await first.send(lose).catch(() => {})
  first[leave]()
  expect([...notes.waiting('5a'), ...notes.list()]).toEqual([])
  // Somebody opens the form, and leaves it as it is.
  const seen = notes.begin('5a')
  seen.keep(() => undefined)
  seen.close()
  const next = notes.begin('5a')
  expect([next.found, next.doubtfulSince]).toEqual([undefined, start])
  await next.send(async () => {})
  next.close()
  expect(notes.begin('5a').doubtfulSince).toBeUndefined()
})

test('what another window has gone on with may have been sent there', async () => {
  const first = notes.begin('5a')
  first.keep(() => 'Bring a ruler')
  leaveScreen()
  await notes.begin('5a', notes.list()[0]!.key).send(async () => {})
  first.keep(() => 'Bring a ruler and a pen')
  leaveScreen()
  let isDoubtful = false
  await first.send(async () => {
    isDoubtful = first.doubtfulSince !== undefined
  })
  expect(isDoubtful).toBe(true)
})

test('who signs out leaves nothing on the device, and others lose nothing', () => {
  for (const id of ['rana', 'huda']) {
    signIn(id)
    notes.open('5a').keep(() => `Karim is ill, says ${id}`)
  }
  signIn(undefined)
  expect(hasUnsent(['huda', 'huda-elsewhere'])).toBe(true)
  forgetUnsent(['huda', 'huda-elsewhere'])
  expect(preferences.keys().filter(key => key.includes('huda'))).toEqual([])
  signIn('rana')
  expect(find('5a')).toBe('Karim is ill, says rana')
})

test('the school may have it from the first try on whose answer was lost, until it answers', async () => {
  const lose = () => Promise.reject(new AppException('lost', {mayHaveArrived: true}))
  const first = notes.open('5a')
  first.keep(() => 'Bring a ruler')
  vi.advanceTimersByTime(60_000)
  const start = Date.now()
  for (const answer of [lose, refuse, lose]) {
    await first.send(answer).catch(() => {})
    vi.advanceTimersByTime(60_000)
    expect(first.doubtfulSince).toBe(start)
  }
  // The program has been started again.
  const next = notes.open('5a')
  expect(next.doubtfulSince).toBe(start)
  await next.send(async () => {})
  expect(next.doubtfulSince).toBeUndefined()
})

test('what was being sent when the program ended, or its answer was lost, may have arrived', async () => {
  const refuseLate = () => Promise.reject(new AppException('lost', {mayHaveArrived: true}))
  const outcomes = [
    [() => new Promise(() => {}), true],
    [refuseLate, true],
    [refuse, false],
  ] as const
  for (const [place, [save, isDoubtful]] of outcomes.entries()) {
    const input = notes.open(`${place}`)
    input.keep(() => 'Bring a ruler')
    input.send<unknown>(save).catch(() => {})
    await vi.advanceTimersByTimeAsync(0)
    const {found, doubtfulSince} = notes.open(`${place}`)
    expect([found, doubtfulSince !== undefined]).toEqual(['Bring a ruler', isDoubtful])
  }
})

test.each(['{', 'null', '"Bring a ruler"', '{"place":"5a"}'])('%s on the device is no input', text => {
  preferences.set('unsent.notes.huda.1', text)
  expect(find('5a')).toBeUndefined()
  expect(preferences.get('unsent.notes.huda.1')).toBeUndefined()
})

test('is not lost to a clock that was wrong for a while', () => {
  notes.open('5a').keep(() => 'Bring a ruler')
  leaveScreen()
  vi.setSystemTime(new Date(2026, 6, 1))
  expect(find('5a')).toBeUndefined()
  setSchoolClock(new Date(2026, 2, 10, 9, 5).toUTCString(), Date.now())
  expect(find('5a')).toBe('Bring a ruler')
  vi.setSystemTime(new Date(2026, 2, 10, 9, 10))
  setSchoolClock(new Date().toUTCString(), Date.now())
  expect(find('5a')).toBe('Bring a ruler')
})
