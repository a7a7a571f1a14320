import {
  addDays,
  formatHourMinute,
  formatIsoDate,
  formatNumericDate,
  isDay,
  parseIsoDate,
} from '#/components/format/dates'
import {onSchoolClock} from '#/session/schoolClock'
import type {Texts} from '#/shell/texts/Texts'

const minute = 60_000
const hour = 60 * minute
const day = 24 * hour

/** How long ago it was; the date for times in the future, or more than a week ago. */
function relativeTimeLabel(date: Date, now: number, texts: Texts): string {
  const age = now - date.getTime()
  // By a slow clock, a recent time lies a little ahead.
  if (age <= -10 * minute || age >= 7 * day) return formatNumericDate(date)
  if (age < minute) return texts.t('Just now')
  if (age < hour) return texts.t('min ago', {count: Math.floor(age / minute)})
  if (age < day) return texts.t('hrs ago', {count: Math.floor(age / hour)})
  return texts.t('days ago', {count: Math.floor(age / day)})
}

/** The same for a day of the school, which has no hours. */
function relativeDayLabel(date: Date, now: number, texts: Texts): string {
  const age = Math.round((addDays(onSchoolClock(now), 0).getTime() - date.getTime()) / day)
  if (age === 0) return texts.t('Today')
  if (age === 1) return texts.t('Yesterday')
  return age > 1 && age < 7 ? texts.t('days ago', {count: age}) : formatNumericDate(date)
}

/** The same for an ISO text; any other text stays as it came. Views call `useTimeAgo`. */
export function formatRelativeTimeText(text: string, now: number, texts: Texts): string {
  const date = parseIsoDate(text)
  if (!date) return text
  return isDay(text) ? relativeDayLabel(date, now, texts) : relativeTimeLabel(date, now, texts)
}

/** The heading of a day's messages: today, yesterday or the date. */
export function dayHeaderLabel(text: string, now: number, texts: Texts): string {
  const date = parseIsoDate(text)
  if (!date) return ''
  const today = new Date(now)
  const day = formatIsoDate(date)
  if (day === formatIsoDate(today)) return texts.t('Today')
  if (day === formatIsoDate(addDays(today, -1))) return texts.t('Yesterday')
  return formatNumericDate(date)
}

export function messageTimeLabel(text: string): string {
  const date = parseIsoDate(text)
  return date ? formatHourMinute(date) : text
}
