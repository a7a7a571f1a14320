import {formatIsoDate, parseIsoDate} from '#/components/format/dates'

/** The first and the last day, as ISO texts; both belong to it. */
export interface DayRange {
  readonly from: string
  readonly to: string
}

/** The whole month that a day belongs to. */
export function monthOf(day: string): DayRange {
  const date = parseIsoDate(day)!
  const last = new Date(date.getFullYear(), date.getMonth() + 1, 0, 12)
  return {from: `${day.slice(0, 7)}-01`, to: formatIsoDate(last)}
}

/** A range never ends before it begins: the other end moves along. */
export const withStart = ({to}: DayRange, from: string): DayRange => ({from, to: to < from ? from : to})
export const withEnd = ({from}: DayRange, to: string): DayRange => ({from: from > to ? to : from, to})
