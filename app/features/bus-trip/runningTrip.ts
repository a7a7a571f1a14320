import {pointOrNone} from '#/components/map/mapFeatures'
import type {BusTripState} from '#/features/bus-trip/BusTripCubit'
import type {MapPoint} from '#/platform/map/MapPoint'

/** In milliseconds: a speed that is older is no longer this phone's own. */
const freshness = 120_000

/** Where the bus is, as far as anybody knows. */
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
