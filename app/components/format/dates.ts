import {onSchoolClock} from '#/session/schoolClock'
import type {Language, Texts} from '#/shell/texts/Texts'

const monthNames = {
  ar: [
    'كانون الثاني',
    'شباط',
    'آذار',
    'نيسان',
    'أيار',
    'حزيران',
    'تموز',
    'آب',
    'أيلول',
    'تشرين الأول',
    'تشرين الثاني',
    'كانون الأول',
  ],
  en: ['Jan', 'Feb', 'Mar', 'Apr', 'May', 'Jun', 'Jul', 'Aug', 'Sep', 'Oct', 'Nov', 'Dec'],
} as const

const weekdays = ['sun', 'mon', 'tue', 'wed', 'thu', 'fri', 'sat'] as const

const isoText = /^(\d{4}-\d\d-\d\d)(?:[T ](\d\d:\d\d(?::\d\d(?:\.\d{1,3})?)?)\d*(Z|[+-]\d\d:\d\d)?)?$/i

const twoDigits = (part: number): string => String(part).padStart(2, '0')

/**
 * The moment that an ISO text names; undefined for another text. A day without a time is read as its noon: where clocks
 * change at midnight, that hour may not exist.
 */
export function parseIsoDate(text: string): Date | undefined {
  const [, day, time = '12:00', zone = ''] = isoText.exec(text) ?? []
  const date = new Date(`${day}T${time}${zone}`)
  return Number.isNaN(date.getTime()) ? undefined : date
}

/** Whether an ISO text is a day without a time. */
export const isDay = (text: string): boolean => text.length === 10

/** `parseIsoDate` by the school's clocks, for records of the school. A day without a time stays that day. */
export function parseSchoolTime(text: string): Date | undefined {
  const date = parseIsoDate(text)
  const isMoment = isoText.exec(text)?.[3] !== undefined
  return date && isMoment ? onSchoolClock(date.getTime()) : date
}

/** The noon of the calendar day so many days later, whatever the clocks do in between. */
export const addDays = (date: Date, days: number): Date =>
  new Date(date.getFullYear(), date.getMonth(), date.getDate() + days, 12)

/** The calendar day as the server writes it; two such texts compare as their days do. */
export const formatIsoDate = (date: Date): string =>
  `${date.getFullYear()}-${twoDigits(date.getMonth() + 1)}-${twoDigits(date.getDate())}`

/** The school's day, as an ISO text. Views call `useToday`. */
export const schoolToday = (): string => formatIsoDate(onSchoolClock())

export const formatHourMinute = (date: Date): string =>
  `${twoDigits(date.getHours())}:${twoDigits(date.getMinutes())}`

/** 5/3/2025 */
export const formatNumericDate = (date: Date): string =>
  `${date.getDate()}/${date.getMonth() + 1}/${date.getFullYear()}`

/** 5 Mar */
export const formatDayAndMonthName = (date: Date, language: Language): string =>
  `${date.getDate()} ${monthNames[language][date.getMonth()]}`

/** An ISO text's day and time of day at school: 5 Mar, 09:05. Any other text stays as it came. */
export function formatDayAndTime(text: string, language: Language): string {
  const date = parseSchoolTime(text)
  if (!date) return text
  return `${formatDayAndMonthName(date, language)}${language === 'ar' ? '،' : ','} ${formatHourMinute(date)}`
}

/** 5 Mar 2025 */
export const formatDayMonthYear = (date: Date, language: Language): string =>
  `${formatDayAndMonthName(date, language)} ${date.getFullYear()}`

/** March 2025, in short */
export const formatMonthAndYear = (date: Date, language: Language): string =>
  `${monthNames[language][date.getMonth()]} ${date.getFullYear()}`

/** March 2025 */
export const calendarMonthTitle = (date: Date, language: Language): string =>
  language === 'ar'
    ? formatMonthAndYear(date, language)
    : `${date.toLocaleDateString('en', {month: 'long'})} ${date.getFullYear()}`

/** An ISO text's day at school as the language writes it: Mar 5, 2025. Any other text stays as it came. */
export function formatDateMedium(text: string, language: Language): string {
  const date = parseSchoolTime(text)
  if (!date) return text
  if (language === 'ar') return formatDayMonthYear(date, language)
  return `${monthNames.en[date.getMonth()]} ${date.getDate()}, ${date.getFullYear()}`
}

/** The same in full: March 5, 2025. */
export function formatDateLong(text: string, language: Language): string {
  const date = parseSchoolTime(text)
  if (!date || language === 'ar') return formatDateMedium(text, language)
  return date.toLocaleDateString('en-US', {dateStyle: 'long'})
}

/** By the day's number; 0 is Sunday. */
export const dayOfWeekLabel = (day: number, texts: Texts): string => texts.t(`weekday.${weekdays[day]!}`)

export const weekdayLabel = (date: Date, texts: Texts): string => dayOfWeekLabel(date.getDay(), texts)
