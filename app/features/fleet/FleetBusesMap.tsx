import {useEffect, useState} from 'react'
import type {BusTripDirection} from '#/api/types.generated'
import {fitCameraToPoints} from '#/components/map/fitCameraToPoints'
import {MapCanvas} from '#/components/map/MapCanvas'
import {featureCollection, normalPoint, pointCollection, pointFeature} from '#/components/map/mapFeatures'
import {markerImage, markerLayer, tapSize} from '#/components/map/mapLayers'
import {runningTripLook} from '#/features/fleet/runningTripLook'
import {busIcon} from '#/icons/busIcon'
import type {MapControl} from '#/platform/map/MapControl'
import type {MapPoint} from '#/platform/map/MapPoint'
import {isReturnTrip} from '#/school/transport/records'
import {schoolMarker} from '#/school/transport/schoolMarker'
import {useColors} from '#/shell/theme/useColors'

export interface FleetBusEntry {
  readonly busId: string
  readonly point: MapPoint
  readonly direction: BusTripDirection
  /** The bus's speed in words. */
  readonly speedText: string | undefined
  readonly isTooFast: boolean
}

interface FleetBusesMapProps {
  centre: MapPoint
  school: MapPoint | undefined
  buses: readonly FleetBusEntry[]
  onBusTap: (busId: string) => void
}

const busMarker = (direction: BusTripDirection) => markerImage(busIcon, runningTripLook({direction}).color)

const images = {
  'fleet-pickup-icon': busMarker('GO_TO_SCHOOL'),
  'fleet-return-icon': busMarker('RETURN_FROM_SCHOOL'),
  'fleet-school-icon': schoolMarker,
}

const framing = {padding: {top: 96, left: 48, right: 48, bottom: 320}, zoom: 14, span: 0.0005}

/** All running buses on one map, each with its speed. */
export function FleetBusesMap({centre, school, buses, onBusTap}: FleetBusesMapProps) {
  const colors = useColors()
  const [map, setMap] = useState<MapControl>()
  // When buses only move on, the map stays where its reader has moved it.
  const shown = JSON.stringify([buses.map(({busId}) => busId).sort(), school])
  useEffect(() => {
    const points = [...buses.map(({point}) => point), ...(school ? [school] : [])]
    fitCameraToPoints(map, points, framing)
  }, [map, shown])
  const features = buses.map(({busId, point, direction, speedText, isTooFast}) =>
    pointFeature(point, {
      bus_id: busId,
      icon: isReturnTrip({direction}) ? 'fleet-return-icon' : 'fleet-pickup-icon',
      speed: speedText ?? '',
      speed_color: isTooFast ? colors.solidError : '#1F2937',
    }),
  )
  return (
    <MapCanvas
      camera={{centre: normalPoint(centre), zoom: 12.5}}
      images={images}
      sources={{
        'fleet-buses-src': {data: featureCollection(features)},
        'fleet-school-src': {data: pointCollection(school)},
      }}
      layers={[
        markerLayer('fleet-buses-symbols', 'fleet-buses-src', ['get', 'icon']),
        {
          id: 'fleet-buses-labels',
          type: 'symbol',
          source: 'fleet-buses-src',
          layout: {
            'text-field': ['get', 'speed'],
            'text-font': ['Noto Sans Regular'],
            'text-size': 13,
            'text-anchor': 'bottom',
            'text-offset': [0, -1.5],
            'text-allow-overlap': true,
            'text-ignore-placement': true,
          },
          paint: {'text-color': ['get', 'speed_color'], 'text-halo-color': '#FFFFFF', 'text-halo-width': 2},
        },
        markerLayer('fleet-school-symbol', 'fleet-school-src', 'fleet-school-icon'),
      ]}
      onLoad={setMap}
      onTap={async spot => {
        const [feature] =
          (await map?.featuresAt(spot, ['fleet-buses-symbols', 'fleet-buses-labels'], tapSize)) ?? []
        if (typeof feature?.properties?.bus_id === 'string') onBusTap(feature.properties.bus_id)
      }}
    />
  )
}
