/*
 * Groups homes by their coordinates and makes one GeoJSON point of each group, with the properties
 * the map draws it by. The ids of all students at a spot travel in one of these properties, from
 * which studentsIn gets them back when given the map's features.
 */
import type {FeatureCollection} from 'geojson'
import {featureCollection, pointFeature} from '#/components/map/mapFeatures'
import type {MapFeature} from '#/platform/map/MapLayers'
import type {MapPoint} from '#/platform/map/MapPoint'
import type {StudentTripStatus} from '#/school/transport/records'

export interface BusMapHome {
  readonly studentUserId: string
  readonly point: MapPoint
  readonly status: StudentTripStatus
  readonly stopOrder?: number | undefined
  readonly isHighlighted?: boolean
}

/** Children of one house share a spot: the highlighted one is drawn, else the first. */
export function homeFeatures(
  homes: readonly BusMapHome[],
  colorOf: (status: StudentTripStatus) => string,
): FeatureCollection {
  const spots = new Map<string, BusMapHome[]>()
  for (const home of homes) {
    // Only exactly equal coordinates share a key: 33.51 and 33.5101 are two spots, however near.
    const place = `${home.point.latitude} ${home.point.longitude}`
    // A Map keeps the order of insertion, so spots and the homes within them stay in the order
    // given.
    spots.set(place, [...(spots.get(place) ?? []), home])
  }
  return featureCollection([...spots.values()].map(spot => spotFeature(spot, colorOf)))
}

function spotFeature(spot: readonly BusMapHome[], colorOf: (status: StudentTripStatus) => string) {
  // A spot is made together with its first home, so it is never empty. Of several highlighted
  // homes the first is taken.
  const shown = spot.find(home => home.isHighlighted) ?? spot[0]!
  // Without a stop order the number is blank and the order 0. The ids are joined by commas and
  // split at them again in studentsIn, so an id must not contain one.
  return pointFeature(shown.point, {
    color: colorOf(shown.status),
    highlight: shown.isHighlighted ?? false,
    number: shown.stopOrder === undefined ? '' : String(shown.stopOrder),
    order: shown.stopOrder ?? 0,
    count: spot.length > 1 ? `×${spot.length}` : '',
    ids: spot.map(({studentUserId}) => studentUserId).join(','),
  })
}

/** The students who live at these homes, each once. */
export const studentsIn = (features: readonly MapFeature[]): readonly string[] => [
  ...new Set(features.flatMap(({properties}) => String(properties?.ids ?? '').split(',')).filter(Boolean)),
]
