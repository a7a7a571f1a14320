import type {MapFeature} from '#/platform/map/MapLayers'
import type {MapBounds, MapPoint} from '#/platform/map/MapPoint'

export interface MapCamera {
  readonly centre: MapPoint
  readonly zoom: number
}

/** How much of the map's edges is covered by other views, in points. */
export interface MapPadding {
  readonly left: number
  readonly top: number
  readonly right: number
  readonly bottom: number
}

/** A place on the screen, in points from the map's upper left corner. */
export interface MapSpot {
  readonly x: number
  readonly y: number
}

/** The methods of a map that has been drawn. None of them fails: a map that is gone does nothing. */
export interface MapControl {
  /** Where the map looks now. */
  readonly camera: MapCamera
  readonly moveTo: (centre: MapPoint, zoom: number, how?: 'animated' | 'at once') => void
  readonly showBounds: (bounds: MapBounds, padding: MapPadding, how?: 'animated' | 'at once') => void
  readonly readVisibleRegion: () => Promise<MapBounds | undefined>
  /** What these layers have drawn at a spot, or in a square of this size around it; the topmost comes first. */
  readonly featuresAt: (
    spot: MapSpot,
    layers: readonly string[],
    size?: number,
  ) => Promise<readonly MapFeature[]>
}
