import {useEffect, useRef, useState} from 'react'
import {fitCameraToPoints} from '#/components/map/fitCameraToPoints'
import {MapCanvas} from '#/components/map/MapCanvas'
import {lineCollection, normalPoint, pointCollection} from '#/components/map/mapFeatures'
import {
  lineLayer,
  markerImage,
  markerLayer,
  numberDiscs,
  numberedLayers,
  tapSize,
} from '#/components/map/mapLayers'
import {busIcon} from '#/icons/busIcon'
import type {MapControl, MapPadding} from '#/platform/map/MapControl'
import type {MapLayer} from '#/platform/map/MapLayers'
import type {MapPoint} from '#/platform/map/MapPoint'
import {type BusMapHome, homeFeatures, studentsIn} from '#/school/transport/busMapFeatures'
import {schoolMarker} from '#/school/transport/schoolMarker'
import {tripStatusMapColor, tripStatusMapColors} from '#/school/transport/studentTripStatus'
import type {TripMapCameraHandle} from '#/school/transport/TripMapCameraHandle'
import {themes} from '#/shell/theme/AppPalette'

export interface BusMapProps {
  /** Where the map looks at first. */
  centre: MapPoint
  bus?: MapPoint | undefined
  school?: MapPoint | undefined
  homes: readonly BusMapHome[]
  /** Shows the whole trip once the map is there, and again when the bus moves in the first seconds. */
  autoFit?: boolean
  /** How much of the map is covered by other views then. */
  coveredBy?: (() => MapPadding | undefined) | undefined
  /** The way that the bus takes. */
  route?: readonly MapPoint[]
  /** The road from the bus to its next stop. */
  nextLeg?: readonly MapPoint[]
  fitHandle?: TripMapCameraHandle | undefined
  /** Gets the ids of the students who live where the map was tapped. */
  onHomesTap?: ((studentUserIds: readonly string[]) => void) | undefined
}

const nowhere: readonly MapPoint[] = []
const framingTime = 6000
const framing = {padding: {left: 50, top: 120, right: 50, bottom: 220}, zoom: 15}

const images = {
  'bus-icon': markerImage(busIcon, '#F97316'),
  'school-icon': schoolMarker,
  ...numberDiscs(tripStatusMapColors),
}

/** One bus trip: the bus, the school, and the students' homes in the colours of their states. */
export function BusMap({
  centre,
  bus,
  school,
  homes,
  autoFit = false,
  coveredBy,
  route = nowhere,
  nextLeg = nowhere,
  fitHandle,
  onHomesTap,
}: BusMapProps) {
  const [map, setMap] = useState<MapControl>()
  const isFraming = useRef(autoFit)

  const points = [bus, school, ...homes.map(({point}) => point)].filter(point => point !== undefined)
  useEffect(() => {
    const padding = coveredBy?.() ?? framing.padding
    if (isFraming.current) fitCameraToPoints(map, points, {...framing, padding})
  }, [map, JSON.stringify(points)])
  useEffect(() => {
    if (!map) return
    const timer = setTimeout(() => {
      isFraming.current = false
    }, framingTime)
    const leave = fitHandle?.register((asked, padding) => {
      isFraming.current = false
      fitCameraToPoints(map, asked, {padding, zoom: 16})
    })
    return () => {
      clearTimeout(timer)
      leave?.()
    }
  }, [map, fitHandle])

  const routeSource = {data: lineCollection(route)}
  const legSource = {data: lineCollection(nextLeg)}
  const homesSource = {data: homeFeatures(homes, tripStatusMapColor)}
  const schoolSource = {data: pointCollection(school)}
  const busSource = {data: pointCollection(bus)}
  return (
    <MapCanvas
      camera={{centre: normalPoint(centre), zoom: 13.2}}
      images={images}
      sources={{
        'route-src': routeSource,
        'next-leg-src': legSource,
        'homes-src': homesSource,
        'school-src': schoolSource,
        'bus-src': busSource,
      }}
      layers={layers}
      onLoad={setMap}
      onTouch={() => {
        isFraming.current = false
      }}
      onTap={async spot => {
        if (!map || !onHomesTap) return
        const ids = studentsIn(await map.featuresAt(spot, ['homes-dots'], tapSize))
        if (ids.length > 0) onHomesTap(ids)
      }}
    />
  )
}

// The map looks the same in both themes.
const {brand} = themes.light

const layers: readonly MapLayer[] = [
  lineLayer('route-line', 'route-src', {color: brand, opacity: 0.6, width: 4}),
  lineLayer('next-leg-line', 'next-leg-src', {color: '#1AABAA', opacity: 0.9, width: 5}),
  {
    id: 'homes-highlight',
    type: 'circle',
    source: 'homes-src',
    filter: ['==', ['get', 'highlight'], true],
    paint: {
      'circle-radius': 22,
      'circle-color': brand,
      'circle-opacity': 0.22,
      'circle-stroke-width': 3,
      'circle-stroke-color': brand,
    },
  },
  ...numberedLayers('homes', 'homes-src'),
  markerLayer('school-symbol', 'school-src', 'school-icon'),
  markerLayer('bus-symbol', 'bus-src', 'bus-icon'),
]
