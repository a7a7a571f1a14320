import type {MapPoint} from '#/platform/map/MapPoint'

/** A position of the bus that this device recorded. */
export interface GpsPoint extends MapPoint {
  /** Chosen by the device, so that the server stores a point once however often it is sent. */
  readonly clientPointId: string
  readonly recordedAt: Date
  /** In metres per second. */
  readonly speed?: number | undefined
  /** In degrees from north, clockwise. */
  readonly heading?: number | undefined
  /** In metres: how far off the point may be. */
  readonly accuracy?: number | undefined
}

/** The point as the device keeps it until it has been sent. */
export const storedFormOf = (point: GpsPoint) => ({
  clientPointId: point.clientPointId,
  latitude: point.latitude,
  longitude: point.longitude,
  recordedAt: point.recordedAt.toISOString(),
  speed: point.speed ?? null,
  heading: point.heading ?? null,
  accuracy: point.accuracy ?? null,
})

/** Undefined when it cannot be read: one bad point is no reason to lose the others. */
export function readStoredPoint(stored: unknown): GpsPoint | undefined {
  const {clientPointId, latitude, longitude, recordedAt, speed, heading, accuracy} = (stored ?? {}) as {
    readonly [key: string]: unknown
  }
  const time = typeof recordedAt === 'string' ? new Date(recordedAt) : undefined
  if (!isValidClientPointId(clientPointId) || !isNumber(latitude) || !isNumber(longitude)) return undefined
  if (!time || Number.isNaN(time.getTime())) return undefined
  const [knownSpeed, knownHeading, knownAccuracy] = [speed, heading, accuracy].map(value =>
    isNumber(value) ? value : undefined,
  )
  return {
    clientPointId,
    latitude,
    longitude,
    recordedAt: time,
    speed: knownSpeed,
    heading: knownHeading,
    accuracy: knownAccuracy,
  }
}

const isNumber = (value: unknown): value is number => typeof value === 'number'
const isValidClientPointId = (value: unknown): value is string =>
  typeof value === 'string' && /^[\da-f]{8}(-[\da-f]{4}){3}-[\da-f]{12}$/i.test(value)

/** The point for the server. Values that the device does not know, which it may tell as -1, are left out. */
export function batchPointOf(point: GpsPoint) {
  const known = Object.entries({speed: point.speed, heading: point.heading, accuracy: point.accuracy}).filter(
    ([, value]) => value !== undefined && Number.isFinite(value) && value >= 0,
  )
  return {
    client_point_id: point.clientPointId,
    latitude: point.latitude,
    longitude: point.longitude,
    recorded_at: point.recordedAt.toISOString(),
    ...(Object.fromEntries(known) as {speed?: number; heading?: number; accuracy?: number}),
  }
}
