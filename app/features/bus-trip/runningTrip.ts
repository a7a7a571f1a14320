import {pointOrNone} from '#/components/map/mapFeatures'
import type {BusTripState} from '#/features/bus-trip/BusTripCubit'
import type {MapPoint} from '#/platform/map/MapPoint'

/** In milliseconds: an older speed is not this phone's own any more. */
const freshness = 120_000

/** The bus's latest position from this phone or the server. */
export const busPositionOf = ({
  busPosition,
  activeTrip: trip,
}: Pick<BusTripState, 'busPosition' | 'activeTrip'>): MapPoint | undefined =>
  busPosition ?? pointOrNone(trip?.last_latitude, trip?.last_longitude)

export function shownSpeedOf(
  {activeTrip, lastFixAt, speedKmh}: Pick<BusTripState, 'activeTrip' | 'lastFixAt' | 'speedKmh'>,
  now: number,
): number | undefined {
  if (!activeTrip) return undefined
  if (lastFixAt && now - lastFixAt.getTime() <= freshness) return speedKmh
  return activeTrip.last_speed_kmh ?? undefined
}
