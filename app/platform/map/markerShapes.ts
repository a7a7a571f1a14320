import type {MapMarkerImage} from '#/platform/map/MapLayers'

/** Marker images have this many pixels for each point of their size, so that they are sharp on every phone. */
export const markerScale = 3

const rimShare = 0.0375
const signShare = 0.54

/** How a marker is drawn: a white disc, a coloured one on it, and on that the sign. */
export function markerShapes({size}: MapMarkerImage) {
  const width = size * markerScale
  const signWidth = width * signShare
  return {
    width,
    middle: width / 2,
    innerRadius: width / 2 - width * rimShare,
    signStart: (width - signWidth) / 2,
    /** Signs are drawn in a square of 256 by 256. */
    signScale: signWidth / 256,
  }
}
