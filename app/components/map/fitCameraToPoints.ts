import {boundsOf} from '#/components/map/mapFeatures'
import type {MapControl, MapPadding} from '#/platform/map/MapControl'
import type {MapPoint} from '#/platform/map/MapPoint'

interface CameraFit {
  readonly padding: MapPadding
  /** How near the map comes to points that are all in one place. */
  readonly zoom: number
  /** In degrees: points within it are one place. */
  readonly span?: number
  readonly how?: 'animated' | 'at once'
}

/** Moves the map so that all points can be seen. Without a map or without points it does nothing. */
export function fitCameraToPoints(
  map: MapControl | undefined,
  points: readonly MapPoint[],
  {padding, zoom, span = 0.0006, how = 'animated'}: CameraFit,
): void {
  if (!map || points.length === 0) return
  const bounds = boundsOf(points)
  const {north, east, south, west} = bounds
  if (north - south < span && east - west < span)
    map.moveTo({latitude: (north + south) / 2, longitude: (east + west) / 2}, zoom, how)
  else map.showBounds(bounds, padding, how)
}
