import type {FeatureCollection, GeoJsonProperties} from 'geojson'
import type {MapFeature} from '#/platform/map/MapLayers'
import type {MapBounds, MapPoint} from '#/platform/map/MapPoint'

/** Where maps open that have no point to show. */
export const defaultMapCentre: MapPoint = {latitude: 33.5138, longitude: 36.2765}

/** The same place with a latitude and a longitude that maps can show. */
export const normalPoint = ({latitude, longitude}: MapPoint): MapPoint => ({
  latitude: Math.min(90, Math.max(-90, latitude)),
  longitude: ((((longitude + 180) % 360) + 360) % 360) - 180,
})

/** A record's point, when it has both numbers. */
export const pointOrNone = (
  latitude: number | null | undefined,
  longitude: number | null | undefined,
): MapPoint | undefined =>
  typeof latitude === 'number' && typeof longitude === 'number' ? {latitude, longitude} : undefined

export const featureCollection = (features: readonly MapFeature[] = []): FeatureCollection => ({
  type: 'FeatureCollection',
  features: [...features],
})

const coordinatesOf = ({latitude, longitude}: MapPoint) => [longitude, latitude]

export const pointFeature = (point: MapPoint, properties: GeoJsonProperties = {}): MapFeature => ({
  type: 'Feature',
  properties,
  geometry: {type: 'Point', coordinates: coordinatesOf(point)},
})

/** One point, or nothing where there is none. */
export const pointCollection = (point: MapPoint | undefined): FeatureCollection =>
  featureCollection(point ? [pointFeature(point)] : [])

/** A line through the points; fewer than two make none. */
export const lineCollection = (points: readonly MapPoint[]): FeatureCollection =>
  featureCollection(
    points.length > 1
      ? [
          {
            type: 'Feature',
            properties: {},
            geometry: {type: 'LineString', coordinates: points.map(coordinatesOf)},
          },
        ]
      : [],
  )

/** The smallest box that holds all points. */
export const boundsOf = (points: readonly MapPoint[]): MapBounds => {
  const latitudes = points.map(({latitude}) => latitude)
  const longitudes = points.map(({longitude}) => longitude)
  return {
    north: Math.max(...latitudes),
    east: Math.max(...longitudes),
    south: Math.min(...latitudes),
    west: Math.min(...longitudes),
  }
}
