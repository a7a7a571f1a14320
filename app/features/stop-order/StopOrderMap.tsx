import {useState} from 'react'
import {fitCameraToPoints} from '#/components/map/fitCameraToPoints'
import {MapCanvas} from '#/components/map/MapCanvas'
import {defaultMapCentre, featureCollection, normalPoint, pointFeature} from '#/components/map/mapFeatures'
import {dotLabelLayer, dotLayer} from '#/components/map/mapLayers'
import type {MapControl} from '#/platform/map/MapControl'
import type {MapPoint} from '#/platform/map/MapPoint'

export interface StopOnMap {
  readonly id: string
  /** The student's name. */
  readonly name: string
  /** The stop's place in the whole list. */
  readonly number: number
  readonly point: MapPoint | undefined
  readonly color: string
}

interface StopOrderMapProps {
  stops: readonly StopOnMap[]
  onLoad: (map: MapControl) => void
  onSelect: (id: string) => void
}

const layers = [
  dotLayer('order-circles', 'order-src', {radius: 12, color: ['get', 'color'], stroke: 2}),
  dotLabelLayer('order-labels', 'order-src', {text: 'label', size: 12}),
]

/** Shows all stops above the panel, which covers so much of the map. */
export const fitOrderCamera = (map: MapControl | undefined, stops: readonly StopOnMap[], covered: number) =>
  fitCameraToPoints(
    map,
    stops.flatMap(({point}) => point ?? []),
    {padding: {left: 40, top: 80, right: 40, bottom: covered + 24}, zoom: 15},
  )

/** The stops with their numbers in the list. */
export function StopOrderMap({stops, onLoad, onSelect}: StopOrderMapProps) {
  const [map, setMap] = useState<MapControl>()
  const features = stops.flatMap(({id, number, point, color}) =>
    point ? [pointFeature(point, {id, label: String(number), color})] : [],
  )
  const centre = normalPoint(stops.find(({point}) => point)?.point ?? defaultMapCentre)
  return (
    <MapCanvas
      camera={{centre, zoom: 12.5}}
      sources={{'order-src': {data: featureCollection(features)}}}
      layers={layers}
      onLoad={control => {
        setMap(control)
        onLoad(control)
      }}
      onTap={async spot => {
        const [feature] = (await map?.featuresAt(spot, ['order-circles'])) ?? []
        if (typeof feature?.properties?.id === 'string') onSelect(feature.properties.id)
      }}
    />
  )
}
