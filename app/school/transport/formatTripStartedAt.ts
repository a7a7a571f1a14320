import {formatHourMinute} from '#/components/format/dates'
import {isolatedText} from '#/components/format/isolatedText'

/** 2024/03/05 07:04 */
export function formatTripStartedAt(start: Date): string {
  const date = [start.getMonth() + 1, start.getDate()].map(part => String(part).padStart(2, '0'))
  return isolatedText(`${[start.getFullYear(), ...date].join('/')} ${formatHourMinute(start)}`)
}
