import {useEffect, useState} from 'react'
import {fitCameraToPoints} from '#/components/map/fitCameraToPoints'
import {MapCanvas} from '#/components/map/MapCanvas'
import {featureCollection, normalPoint, pointCollection, pointFeature} from '#/components/map/mapFeatures'
import {dotLayer, markerLayer, tapSize} from '#/components/map/mapLayers'
import {schoolMarker} from '#/features/transport/schoolMarker'
import type {MapControl} from '#/platform/map/MapControl'
import type {MapPoint} from '#/platform/map/MapPoint'
import {useTexts} from '#/shell/texts/useTexts'
import {useColors} from '#/shell/theme/useColors'

export interface FleetBusEntry {
  readonly busId: string
  readonly point: MapPoint
  readonly color: string
  /** How fast it is, in words. */
  readonly speedText: string | undefined
  readonly isTooFast: boolean
}

interface FleetBusesMapProps {
  centre: MapPoint
  school: MapPoint | undefined
  buses: readonly FleetBusEntry[]
  onBusTap: (busId: string) => void
}

const images = {school: schoolMarker}

/** All buses that are under way at once, each with its speed. */
export function FleetBusesMap({centre, school, buses, onBusTap}: FleetBusesMapProps) {
  const {t} = useTexts()
  const colors = useColors()
  const [map, setMap] = useState<MapControl>()
  // Buses that only move on leave the map where its reader has moved it.
  const shown = JSON.stringify([buses.map(({busId}) => busId).sort(), school])
  useEffect(() => {
    const points = [...buses.map(({point}) => point), ...(school ? [school] : [])]
    fitCameraToPoints(map, points, {padding: {top: 96, left: 48, right: 48, bottom: 320}, zoom: 14})
  }, [map, shown])
  const features = buses.map(({busId, point, color, speedText, isTooFast}) =>
    pointFeature(point, {
      bus_id: busId,
      color,
      speed: speedText ?? '',
      speed_color: isTooFast ? colors.solidError : '#1F2937',
    }),
  )
  return (
    <MapCanvas
      label={t('Map')}
      camera={{centre: normalPoint(centre), zoom: 12.5}}
      images={images}
      sources={{buses: {data: featureCollection(features)}, school: {data: pointCollection(school)}}}
      layers={[
        dotLayer('buses', 'buses', {radius: 13, color: ['get', 'color'], stroke: 2}),
        {
          id: 'speeds',
          type: 'symbol',
          source: 'buses',
          layout: {
            'text-field': ['get', 'speed'],
            'text-font': ['Noto Sans Regular'],
            'text-size': 13,
            'text-anchor': 'bottom',
            'text-offset': [0, -1.2],
            'text-allow-overlap': true,
            'text-ignore-placement': true,
          },
          paint: {'text-color': ['get', 'speed_color'], 'text-halo-color': '#FFFFFF', 'text-halo-width': 2},
        },
        markerLayer('school', 'school', 'school'),
      ]}
      onLoad={setMap}
      onTap={async spot => {
        const [feature] = (await map?.featuresAt(spot, ['buses', 'speeds'], tapSize)) ?? []
        if (typeof feature?.properties?.bus_id === 'string') onBusTap(feature.properties.bus_id)
      }}
    />
  )
}
