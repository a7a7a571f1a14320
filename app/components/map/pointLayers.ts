import {pointCollection} from '#/components/map/mapFeatures'
import {dotLayer} from '#/components/map/mapLayers'
import type {MapContent} from '#/platform/map/MapLayers'
import type {MapPoint} from '#/platform/map/MapPoint'

interface ShownPoint {
  readonly name: string
  /** Draws nothing without one. */
  readonly point: MapPoint | undefined
  readonly color: string
}

/** A few single points, each in its colour, as a map's content. `ending` ends the names of their layers. */
export const pointLayers = (
  ending: 'layer' | 'circle',
  radius: number,
  points: readonly ShownPoint[],
): MapContent => ({
  sources: Object.fromEntries(points.map(({name, point}) => [`${name}-src`, {data: pointCollection(point)}])),
  layers: points.map(({name, color}) =>
    dotLayer(`${name}-${ending}`, `${name}-src`, {radius, color, stroke: 2.5}),
  ),
})
