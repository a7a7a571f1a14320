/*
 * Writes the time between a trip's start and end in whole minutes, with hours from 60 minutes on.
 */
import {parseIsoDate} from '#/components/format/dates'
import type {BusTripRecord} from '#/school/transport/records'
import type {Texts} from '#/shell/texts/Texts'

/** 45 min, 1 hr 5 min; undefined while the trip goes on. */
export function tripDurationText(
  {started_at, ended_at}: Pick<BusTripRecord, 'started_at' | 'ended_at'>,
  {t}: Texts,
): string | undefined {
  const [start, end] = [started_at, ended_at ?? ''].map(parseIsoDate)
  if (!start || !end) return undefined
  // 125.9 minutes count as 125, which gives 2 hr 5 min; an end before the start gives 0 min.
  const whole = Math.max(0, Math.floor((end.getTime() - start.getTime()) / 60_000))
  const minutes = `${whole % 60} ${t('min')}`
  return whole < 60 ? minutes : `${Math.floor(whole / 60)} ${t('hr')} ${minutes}`
}
