/*
 * Writes a trip's hours as a range, or only its start when no end can be read; with no readable
 * start it draws nothing.
 */
import {formatHourMinute, parseSchoolTime} from '#/components/format/dates'
import {isolatedRangeText, isolatedText} from '#/components/format/isolatedText'
import {Text} from '#/components/Text'
import type {BusTripRecord} from '#/school/transport/records'
import {useTexts} from '#/shell/texts/useTexts'

/** When a trip began, and when it ended. */
export function TripTimeRangeLabel({trip}: {trip: Pick<BusTripRecord, 'started_at' | 'ended_at'>}) {
  const {t} = useTexts()
  // map also hands the parser the index as a second argument, which matters if it ever takes one.
  const [start, end] = [trip.started_at, trip.ended_at ?? ''].map(parseSchoolTime)
  if (!start) return null
  const from = formatHourMinute(start)
  return (
    <Text weight="medium">
      {end ? isolatedRangeText(from, formatHourMinute(end)) : `${t('Started')} ${isolatedText(from)}`}
    </Text>
  )
}
