import {
  addDays,
  formatHourMinute,
  formatIsoDate,
  formatNumericDate,
  parseIsoDate,
} from '#/components/format/dates'
import type {Texts} from '#/shell/texts/Texts'

const minute = 60_000
const hour = 60 * minute
const day = 24 * hour

/** How long ago it was; after a week, the date. */
function relativeTimeLabel(date: Date, now: number, texts: Texts): string {
  const age = now - date.getTime()
  // The server's clock may run a little ahead of this device's.
  if (age <= -minute || age >= 7 * day) return formatNumericDate(date)
  if (age < minute) return texts.t('Just now')
  if (age < hour) return texts.t('min ago', {count: Math.floor(age / minute)})
  if (age < day) return texts.t('hrs ago', {count: Math.floor(age / hour)})
  return texts.t('days ago', {count: Math.floor(age / day)})
}

/** The same for an ISO text; what is no date stays as it came. Views call `useTimeAgo`. */
export function formatRelativeTimeText(text: string, now: number, texts: Texts): string {
  const date = parseIsoDate(text)
  return date ? relativeTimeLabel(date, now, texts) : text
}

/** What stands above a day's messages: today, yesterday or the date. */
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
