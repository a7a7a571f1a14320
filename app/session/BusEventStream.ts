import type {JsonObject} from '#/api/Operation'
import {EventStreamClient} from '#/session/EventStreamClient'

/** What happens on a bus. All but its position only say that there is something new to load. */
export type BusLiveEvent =
  | {readonly type: 'BUS_SNAPSHOT' | 'BUS_TRIP_STARTED' | 'BUS_TRIP_ENDED' | 'BUS_STUDENT_EVENT'}
  | BusLiveLocationEvent

export interface BusLiveLocationEvent {
  readonly type: 'BUS_LOCATION'
  readonly tripId: string
  readonly latitude: number
  readonly longitude: number
  readonly recordedAt: Date | undefined
  readonly schoolEtaSeconds: number | undefined
  readonly speedKmh: number | undefined
}

/** Follows one bus from `open` to `close`. */
export const busEventStream = (
  busId: string,
  onEvent: (event: BusLiveEvent) => void,
  onRefused: () => void,
): EventStreamClient =>
  new EventStreamClient({
    path: `/bus/${encodeURIComponent(busId)}/stream`,
    joinsLines: true,
    patience: {answer: 20, silence: 35},
    jitter: 0.2,
    onRefused,
    onEvent(data) {
      const event = parseBusEvent(data)
      if (event) onEvent(event)
    },
  })

const requiredTexts: ReadonlyMap<BusLiveEvent['type'], readonly string[]> = new Map([
  ['BUS_SNAPSHOT', []],
  ['BUS_LOCATION', ['trip_id']],
  ['BUS_TRIP_STARTED', ['trip_id']],
  ['BUS_TRIP_ENDED', ['trip_id']],
  ['BUS_STUDENT_EVENT', ['trip_id', 'student_user_id', 'event_type']],
])

/** Undefined for an event that this program does not know, or that lacks a value. */
export function parseBusEvent(data: JsonObject): BusLiveEvent | undefined {
  const type = data.type as BusLiveEvent['type']
  if (!requiredTexts.get(type)?.every(key => typeof data[key] === 'string')) return undefined
  if (type !== 'BUS_LOCATION') return {type}
  const {trip_id, latitude, longitude, recorded_at, school_eta_seconds, speed_kmh} = data
  if (typeof latitude !== 'number' || typeof longitude !== 'number') return undefined
  const recordedAt = new Date(String(recorded_at))
  const eta = numberOf(school_eta_seconds)
  return {
    type,
    tripId: trip_id as string,
    latitude,
    longitude,
    recordedAt: Number.isNaN(recordedAt.getTime()) ? undefined : recordedAt,
    schoolEtaSeconds: eta === undefined ? undefined : Math.trunc(eta),
    speedKmh: numberOf(speed_kmh),
  }
}

const numberOf = (value: unknown) => (typeof value === 'number' ? value : undefined)
