import {distanceBetween} from '#/components/map/geodesy'
import type {GpsPoint} from '#/features/trip-tracking/GpsPoint'
import type {MapPoint} from '#/platform/map/MapPoint'

/** A certain position of the bus at some time: one further away than a bus can have come since is a mistake. */
export interface TripAnchor {
  readonly point?: MapPoint | undefined
  readonly at?: Date | undefined
}

/** 200 km/h, in metres per second: no bus is faster. */
export const topSpeed = 200 / 3.6

export function isPlausible(
  {accuracy = 0, recordedAt, ...place}: GpsPoint,
  {point, at}: TripAnchor,
): boolean {
  if (Number.isFinite(accuracy) && accuracy > 100) return false
  if (!point || !at) return true
  const seconds = Math.max(0, (recordedAt.getTime() - at.getTime()) / 1000)
  const distance = distanceBetween(point, place)
  return !Number.isFinite(distance) || distance <= 150 + topSpeed * seconds
}

/** The first point that is precise enough becomes the anchor of a trip that has none. */
export function anchoredBy(anchor: TripAnchor, point: GpsPoint): TripAnchor {
  const {accuracy = Number.NaN, latitude, longitude, recordedAt} = point
  return anchor.at || !(accuracy <= 50) ? anchor : {point: {latitude, longitude}, at: recordedAt}
}

/** The anchor as the device keeps it while the trip runs. */
export const storedFormOf = ({point, at}: TripAnchor) => ({
  anchor_latitude: point?.latitude ?? null,
  anchor_longitude: point?.longitude ?? null,
  anchor_at: at?.toISOString() ?? null,
})

export function readStoredAnchor(stored: {readonly [key: string]: unknown}): TripAnchor {
  const {anchor_latitude: latitude, anchor_longitude: longitude, anchor_at} = stored
  return anchorOf(latitude, longitude, anchor_at)
}

/** An anchor has a point and a time, or neither. */
export function anchorOf(latitude: unknown, longitude: unknown, time: unknown): TripAnchor {
  const at = new Date(typeof time === 'string' ? time : Number.NaN)
  const isWhole = typeof latitude === 'number' && typeof longitude === 'number' && !Number.isNaN(at.getTime())
  return isWhole ? {point: {latitude, longitude}, at} : {}
}
