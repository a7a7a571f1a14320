import {dayOfWeekLabel} from '#/components/format/dates'
import type {SessionState} from '#/session/SessionState'
import {onSchoolClock} from '#/session/schoolClock'
import {sessionWeekStartDay, weekStartDayFromWeekend} from '#/session/weekStart'
import type {Texts} from '#/shell/texts/Texts'

/** By the day's number; 0 is Sunday. */
export const weekdayNames = [
  'SUNDAY',
  'MONDAY',
  'TUESDAY',
  'WEDNESDAY',
  'THURSDAY',
  'FRIDAY',
  'SATURDAY',
] as const

/** 0 (Sunday) to 6; -1 for any other word. */
export const weekdayNumber = (name: string): number => (weekdayNames as readonly string[]).indexOf(name)

/** Any other word stays as it came. */
export const dayNameLabel = (name: string, texts: Texts): string =>
  weekdayNumber(name) < 0 ? name : dayOfWeekLabel(weekdayNumber(name), texts)

interface WeekdayEntry {
  readonly day: number
  readonly name: (typeof weekdayNames)[number]
}

/** The day's place in the school's week, to sort by. */
export const weekdayOffsetFromWeekStart = (session: SessionState, day: number): number =>
  (day - sessionWeekStartDay(session) + 7) % 7

/** The days on which there is school, in the order of its week. */
export function schoolWeekDays(weekendDays: readonly number[]): readonly WeekdayEntry[] {
  const start = weekStartDayFromWeekend(weekendDays)
  return weekdayNames
    .map((_, offset) => (start + offset) % 7)
    .filter(day => !weekendDays.includes(day))
    .map(day => ({day, name: weekdayNames[day]!}))
}

/** The same, or all seven days where there is no school on any of them. */
export function weekDaysForTimetable({weekendDays}: SessionState): readonly WeekdayEntry[] {
  const days = schoolWeekDays(weekendDays)
  return days.length > 0 ? days : schoolWeekDays([])
}

/** The place of today among the days, or that of the next one after today. */
export function indexOfTodayOrNext(days: readonly WeekdayEntry[], today = onSchoolClock().getDay()): number {
  const daysAhead = days.map(({day}) => (day - today + 7) % 7)
  return Math.max(0, daysAhead.indexOf(Math.min(...daysAhead)))
}

/** Whether there is school on that weekday. */
export const isSchoolDayName = (name: string, weekendDays: readonly number[]): boolean =>
  !weekendDays.includes(weekdayNumber(name))

/** The timetable's days, and others that it needs, in the order of the school's week. */
export function timetableDaysWith(session: SessionState, others: readonly string[]): readonly string[] {
  const days = new Set<string>(weekDaysForTimetable(session).map(({name}) => name))
  for (const name of others) if (weekdayNumber(name) >= 0) days.add(name)
  const placeOf = (name: string) => weekdayOffsetFromWeekStart(session, weekdayNumber(name))
  return [...days].sort((one, other) => placeOf(one) - placeOf(other))
}
