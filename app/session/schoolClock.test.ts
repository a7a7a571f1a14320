import {afterEach, beforeEach, describe, expect, test, vi} from 'vitest'
import {formatHourMinute, formatIsoDate, parseSchoolTime, schoolToday} from '#/components/format/dates'
import {SessionCubit} from '#/session/SessionCubit'
import {fromSchoolClock} from '#/session/schoolClock'
import {schoolNow, setSchoolClock, timeOfPosition} from '#/session/schoolNow'
import {forgetServices, service} from '#/shell/service'

const minutes = 60_000

beforeEach(() => {
  vi.useFakeTimers({toFake: ['Date'], now: Date.parse('2026-01-10T08:00:00Z')})
  setSchoolClock(new Date().toUTCString(), Date.now())
})
afterEach(() => {
  vi.useRealTimers()
  vi.unstubAllEnvs()
  forgetServices()
})

const read = (text: string) => {
  const shown = parseSchoolTime(text)!
  return `${formatIsoDate(shown)} ${formatHourMinute(shown)}`
}

describe.each(['America/New_York', 'Asia/Damascus', 'Asia/Tokyo'])('on a device in %s', zone => {
  beforeEach(() => vi.stubEnv('TZ', zone))

  test.each([
    ['Asia/Damascus', '2026-01-10T20:59:00Z', '2026-01-10 23:59'],
    ['Asia/Damascus', '2026-01-10T21:00:00Z', '2026-01-11 00:00'],
    ['Asia/Damascus', '2026-07-10T03:45:00.123Z', '2026-07-10 06:45'],
    // Clocks change at midnight: 23:59 is followed by 01:00, and half a year later by 23:00.
    ['Asia/Beirut', '2026-03-28T21:59:00Z', '2026-03-28 23:59'],
    ['Asia/Beirut', '2026-03-28T22:00:00Z', '2026-03-29 01:00'],
    ['Asia/Beirut', '2026-10-24T20:59:00Z', '2026-10-24 23:59'],
    ['Asia/Beirut', '2026-10-24T22:00:00Z', '2026-10-25 00:00'],
    ['Asia/Kathmandu', '2026-01-10T06:15:00Z', '2026-01-10 12:00'],
    ['America/New_York', '2026-01-10T17:05:00Z', '2026-01-10 12:05'],
  ])('the clocks of a school in %s show %s as %s', (timeZone, instant, shown) => {
    service(SessionCubit).update({timeZone})
    expect(read(instant)).toBe(shown)
    vi.setSystemTime(instant)
    expect(schoolToday()).toBe(shown.slice(0, 10))
    expect(read(fromSchoolClock(parseSchoolTime(instant)!).toISOString())).toBe(shown)
  })

  test('a day without a time stays that day', () => {
    service(SessionCubit).update({timeZone: 'Asia/Damascus'})
    expect(read('2026-03-05')).toBe('2026-03-05 12:00')
    expect(read('2026-03-05T08:00')).toBe('2026-03-05 08:00')
  })
})

test('until the time zone is known, or when the device does not know it, it is taken for the device’s', () => {
  vi.stubEnv('TZ', 'America/New_York')
  expect(read('2026-01-10T17:05:00Z')).toBe('2026-01-10 12:05')
  service(SessionCubit).update({timeZone: 'Asia/Atlantis'})
  expect(read('2026-01-10T17:05:00Z')).toBe('2026-01-10 12:05')
})

test.each([-10, 10])('a device’s clock that is %i minutes ahead changes no day', ahead => {
  service(SessionCubit).update({timeZone: 'Asia/Damascus'})
  for (const [instant, day] of [
    ['2026-01-10T20:59:00Z', '2026-01-10'],
    ['2026-01-10T21:01:00Z', '2026-01-11'],
  ] as const) {
    vi.setSystemTime(Date.parse(instant) + ahead * minutes)
    setSchoolClock(new Date(instant).toUTCString(), Date.now())
    expect(schoolToday()).toBe(day)
  }
})

test.each([-10, 10])('a position has the school’s time on a device that is %i minutes ahead', ahead => {
  const now = Date.now()
  vi.setSystemTime(now + ahead * minutes)
  setSchoolClock(new Date(now).toUTCString(), Date.now())
  const found = new Date(now - minutes)
  expect(timeOfPosition(new Date(found.getTime() + ahead * minutes))).toEqual(found)
  expect(timeOfPosition(found)).toEqual(found)
})

test('an answer that was long on its way, or does not say when it was written, sets no clock', () => {
  setSchoolClock('Sat, 10 Jan 2026 07:50:00 GMT', Date.now() - 10 * minutes)
  setSchoolClock(null, Date.now())
  expect(schoolNow()).toBe(Date.now())
})
