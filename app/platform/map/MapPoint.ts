/** A place on earth, in degrees. */
export interface MapPoint {
  readonly latitude: number
  readonly longitude: number
}

/** The visible part of the world, in degrees. */
export interface MapBounds {
  readonly north: number
  readonly east: number
  readonly south: number
  readonly west: number
}
