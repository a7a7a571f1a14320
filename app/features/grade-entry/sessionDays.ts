import {addDays, formatIsoDate, parseIsoDate} from '#/components/format/dates'
import type {SessionOccurrence} from '#/features/grade-entry/records'
import type {TermInfo} from '#/school/academic/records'

/** The sessions before and after a day. Today's is one of them even without a mark, if it is a day of the series. */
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

/** The days for which marks can be entered: the past ones of the term, or of the last year without a term. */
export function markableDays(term: Pick<TermInfo, 'start_date' | 'end_date'> | undefined, today: string) {
  const from = term?.start_date.slice(0, 10) ?? formatIsoDate(addDays(parseIsoDate(today)!, -365))
  const last = term && term.end_date < today ? term.end_date.slice(0, 10) : today
  return {from, to: [from, last].sort()[1]!}
}
