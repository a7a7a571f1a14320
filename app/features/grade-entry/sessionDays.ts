import {addDays, formatIsoDate, parseIsoDate} from '#/components/format/dates'
import type {SessionOccurrence} from '#/features/grade-entry/records'
import type {TermInfo} from '#/school/academic/records'

/** The sessions before and after a day; today, if it is one of them, has one even when nobody is marked yet. */
export function neighbouringDays(
  occurrences: readonly Pick<SessionOccurrence, 'occurrence_date'>[],
  today: string | undefined,
  shown: string,
): {readonly previous: string | undefined; readonly next: string | undefined} {
  const days = [today, ...occurrences.map(({occurrence_date}) => occurrence_date)]
    .flatMap(day => day ?? [])
    .sort()
  return {previous: days.findLast(day => day < shown), next: days.find(day => day > shown)}
}

/** The days for which marks can be entered: those of the term that have come, or of the last year without one. */
export function markableDays(term: Pick<TermInfo, 'start_date' | 'end_date'> | undefined, today: string) {
  const from = term?.start_date.slice(0, 10) ?? formatIsoDate(addDays(parseIsoDate(today)!, -365))
  const last = term && term.end_date < today ? term.end_date.slice(0, 10) : today
  return {from, to: [from, last].sort()[1]!}
}
