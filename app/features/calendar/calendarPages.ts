import {addDays, formatIsoDate, parseIsoDate} from '#/components/format/dates'

/* The pages of the calendar's grid, each a week or a month. Days are ISO texts; a page is named by a day on it. */

export type GridMode = 'week' | 'month'

const daysBetween = (one: string, other: string): number =>
  Math.round((parseIsoDate(other)!.getTime() - parseIsoDate(one)!.getTime()) / (24 * 60 * 60 * 1000))

function startOfWeek(day: string, weekStart: number): string {
  const date = parseIsoDate(day)!
  return formatIsoDate(addDays(date, -((date.getDay() - weekStart + 7) % 7)))
}

/** The days of the page, in whole weeks. A month always takes six, so that nothing below it moves. */
export function daysOfPage(mode: GridMode, day: string, weekStart: number): readonly string[] {
  const first = parseIsoDate(startOfWeek(mode === 'week' ? day : `${day.slice(0, 8)}01`, weekStart))!
  return Array.from({length: mode === 'week' ? 7 : 42}, (_, index) => formatIsoDate(addDays(first, index)))
}

/** A day on the page so many pages later. */
export function dayOnPage(mode: GridMode, day: string, later: number): string {
  const date = parseIsoDate(day)!
  if (mode === 'week') return formatIsoDate(addDays(date, 7 * later))
  return later === 0 ? day : formatIsoDate(new Date(date.getFullYear(), date.getMonth() + later, 1, 12))
}

export function pagesBetween(mode: GridMode, one: string, other: string, weekStart: number): number {
  if (mode === 'week') return daysBetween(startOfWeek(one, weekStart), startOfWeek(other, weekStart)) / 7
  const [from, to] = [parseIsoDate(one)!, parseIsoDate(other)!]
  return (to.getFullYear() - from.getFullYear()) * 12 + to.getMonth() - from.getMonth()
}
