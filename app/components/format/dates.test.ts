import {afterEach, describe, expect, test, vi} from 'vitest'
import {
  addDays,
  formatDateMedium,
  formatHourMinute,
  formatIsoDate,
  parseIsoDate,
  weekdayLabel,
} from '#/components/format/dates'
import {dayHeaderLabel, formatRelativeTimeText, messageTimeLabel} from '#/components/format/relativeTime'
import {textsOf} from '#/shell/texts/Texts'
import ar from '../../../assets/language/ar.json'
import en from '../../../assets/language/en.json'

const arabic = textsOf('ar', ar)
const english = textsOf('en', en)

afterEach(() => vi.unstubAllEnvs())

// In Beirut the clocks change at midnight, so that one midnight a year does not exist.
describe.each(['Asia/Beirut', 'America/New_York', 'UTC'])('on a device in %s', zone => {
  test('every day of a year follows the one before', () => {
    vi.stubEnv('TZ', zone)
    for (let day = Date.UTC(2025, 0, 1); day < Date.UTC(2026, 0, 1); day += 86_400_000) {
      const text = new Date(day).toISOString().slice(0, 10)
      const next = new Date(day + 86_400_000).toISOString().slice(0, 10)
      expect(formatIsoDate(addDays(parseIsoDate(text)!, 1))).toBe(next)
      expect(formatIsoDate(addDays(parseIsoDate(next)!, -1))).toBe(text)
    }
  })

  test('yesterday is the day before, however long it was', () => {
    vi.stubEnv('TZ', zone)
    for (const [today, yesterday] of [
      [new Date(2025, 10, 2, 23, 30), '2025-11-01T12:00'],
      [new Date(2025, 2, 31, 0, 10), '2025-03-30T23:50'],
    ] as const) {
      expect(dayHeaderLabel(yesterday, today.getTime(), english)).toBe('Yesterday')
    }
  })
})

test.each([
  ['2025-03-05T22:30:00.123456Z', '2025-03-06 00:30'],
  ['2025-03-05 09:05:00', '2025-03-05 09:05'],
  ['2025-03-05T09:05+03:00', '2025-03-05 08:05'],
  ['2025-13-05', undefined],
  ['5', undefined],
  ['', undefined],
])('the text %j is read as the local time %j', (text, local) => {
  vi.stubEnv('TZ', 'Africa/Tripoli')
  const date = parseIsoDate(text)
  expect(date && `${formatIsoDate(date)} ${formatHourMinute(date)}`).toBe(local)
})

test('dates are written as their language does', () => {
  vi.stubEnv('TZ', 'Asia/Damascus')
  expect(formatDateMedium('2025-10-05T21:30:00Z', 'ar')).toBe('6 تشرين الأول 2025')
  expect(formatDateMedium('2025-10-05T21:30:00Z', 'en')).toBe('Oct 6, 2025')
  expect(formatDateMedium('soon', 'en')).toBe('soon')
  expect(weekdayLabel(parseIsoDate('2025-10-05')!, arabic)).toBe('الأحد')
  expect(messageTimeLabel('2025-10-05T21:05:00Z')).toBe('00:05')
})

const [second, minute, hour, day] = [1000, 60_000, 3_600_000, 86_400_000]

test.each([
  [-59 * second, 'Just now', 'الآن'],
  [-9 * minute, 'Just now', 'الآن'],
  [-10 * minute, '5/3/2025', '5/3/2025'],
  [59 * second, 'Just now', 'الآن'],
  [minute, '1 min ago', 'منذ دقيقة'],
  [59 * minute, '59 min ago', 'منذ 59 دقيقة'],
  [60 * minute, '1 hour ago', 'منذ ساعة'],
  [23 * hour, '23 hours ago', 'منذ 23 ساعة'],
  [24 * hour, '1 day ago', 'منذ يوم'],
  [48 * hour, '2 days ago', 'منذ يومين'],
  [7 * day - hour, '6 days ago', 'منذ 6 أيام'],
  [7 * day, '5/3/2025', '5/3/2025'],
])('what is %i ms old reads %j', (age, inEnglish, inArabic) => {
  vi.stubEnv('TZ', 'Asia/Damascus')
  const text = '2025-03-05T12:00:00Z'
  const now = Date.parse(text) + age
  expect(formatRelativeTimeText(text, now, english)).toBe(inEnglish)
  expect(formatRelativeTimeText(text, now, arabic)).toBe(inArabic)
})

test.each([
  ['2025-03-05T00:10', 'Today'],
  ['2025-03-05T23:50', 'Today'],
  ['2025-03-06T00:10', 'Yesterday'],
  ['2025-03-07T09:00', '2 days ago'],
  ['2025-03-11T23:50', '6 days ago'],
  ['2025-03-12T00:10', '5/3/2025'],
  ['2025-03-04T23:50', '5/3/2025'],
])('a day without a time, read at %s, is %j', (now, label) => {
  expect(formatRelativeTimeText('2025-03-05', Date.parse(now), english)).toBe(label)
})
