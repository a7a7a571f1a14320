/*
 * Draws the path, the overspeeds and the student events of a trip as layers of one map. The camera
 * first fits all the points, and later moves to whatever target the parent sets. A tap goes the
 * other way: it finds an event's marker and reports its id, and the parent answers with a new
 * selectedId that enlarges the marker.
 */
import {useEffect, useState} from 'react'
import {fitCameraToPoints} from '#/components/map/fitCameraToPoints'
import {MapCanvas} from '#/components/map/MapCanvas'
import {
  defaultMapCentre,
  featureCollection,
  lineCollection,
  normalPoint,
  pointFeature,
  pointOrNone,
} from '#/components/map/mapFeatures'
import {dotLayer, lineLayer, tapSize} from '#/components/map/mapLayers'
import type {TripToTell} from '#/features/trip-history/TripTimelineCubit'
import {type KnownTripEvent, tripEventLook} from '#/features/trip-history/tripEventLook'
import type {MapControl} from '#/platform/map/MapControl'
import type {MapPoint} from '#/platform/map/MapPoint'
import {useTexts} from '#/shell/texts/useTexts'
import type {AppPalette} from '#/shell/theme/AppPalette'
import {useColors} from '#/shell/theme/useColors'

interface TripTimelineMapProps {
  trip: TripToTell
  path: readonly MapPoint[]
  selectedId: string | undefined
  /** The point to show; a new object each time that it is asked for. */
  target: MapPoint | undefined
  onSelect: (eventId: string) => void
}

/** In degrees: the least that the map shows, for trips that stay within one street. */
const narrowest = 0.008
const padding = {top: 80, left: 40, right: 40, bottom: 40}

/** The way of a bus, with its events. */
export function TripTimelineMap({trip, path, selectedId, target, onSelect}: TripTimelineMapProps) {
  const {t} = useTexts()
  const colors = useColors()
  const [map, setMap] = useState<MapControl>()
  // An event without a place is left off the map, though it stays in trip.events for others to
  // list.
  const events = trip.events.flatMap(event => {
    const point = pointOf(event)
    return point ? [{event, point}] : []
  })
  const overspeeds = trip.overspeed_events.map(({id, max_latitude, max_longitude}) => ({
    id,
    point: {latitude: max_latitude, longitude: max_longitude},
  }))
  // The path comes first, so that points[0], where the camera opens, is the start of the way if
  // there is one.
  const points = [...path, ...events.map(({point}) => point), ...overspeeds.map(({point}) => point)]
  const lastPoint = pointOrNone(trip.last_latitude, trip.last_longitude)

  // The points are a new array at each render, so the effect watches their number instead.
  // Otherwise each selection would fit the camera again and undo the user's panning. It runs again
  // when the map has loaded, and when the path or the events arrive.
  useEffect(() => {
    fitCameraToPoints(map, widened(points), {padding, zoom: 14, how: 'at once'})
  }, [map, points.length])
  // Compared by identity, so a new object with the same coordinates moves the camera again. The
  // zoom stays as the user left it.
  useEffect(() => {
    if (target) map?.moveTo(target, map.camera.zoom)
  }, [map, target])

  return (
    <MapCanvas
      label={t('Trip timeline')}
      camera={{centre: normalPoint(points[0] ?? lastPoint ?? defaultMapCentre), zoom: 12.5}}
      sources={{
        line: {data: lineCollection(path)},
        dots: {data: featureCollection(path.map(point => pointFeature(point)))},
        overspeed: {data: featureCollection(overspeeds.map(({id, point}) => pointFeature(point, {id})))},
        events: {
          data: featureCollection(
            events.map(({event, point}) =>
              pointFeature(point, markerOf(event, event.id === selectedId, colors)),
            ),
          ),
        },
      }}
      layers={[
        lineLayer('path line', 'line', {color: colors.indigo, opacity: 0.45, width: 3}),
        dotLayer('path dots', 'dots', {radius: 3.5, color: colors.indigo, stroke: 1}),
        dotLayer('overspeed', 'overspeed', {radius: 7, color: colors.error, stroke: 2}),
        dotLayer('events', 'events', {
          radius: ['get', 'radius'],
          color: ['get', 'color'],
          stroke: ['get', 'stroke'],
        }),
      ]}
      onLoad={setMap}
      onTap={async spot => {
        // Only the events layer is asked, so a tap on the path or an overspeed selects nothing.
        // Before the map has loaded there are no features either.
        const [feature] = (await map?.featuresAt(spot, ['events'], tapSize)) ?? []
        if (typeof feature?.properties?.id === 'string') onSelect(feature.properties.id)
      }}
    />
  )
}

/**
 * Shared with the list, so that a pressed row leads to the very place where the marker stands.
 */
export const pointOf = ({latitude, longitude}: KnownTripEvent) => pointOrNone(latitude, longitude)

function markerOf(event: KnownTripEvent, isSelected: boolean, colors: AppPalette) {
  const color = isSelected ? colors.brand : tripEventLook(event).color(colors)
  // The id travels in the feature's properties, where onTap reads it back; color, radius and
  // stroke are read by the events layer under these same names.
  return {id: event.id, color, radius: isSelected ? 9 : 5.5, stroke: isSelected ? 3 : 1.5}
}

/** One point stays one; several become a box that is wide enough to tell where it is. */
function widened(points: readonly MapPoint[]): readonly MapPoint[] {
  // This also keeps an empty list away from Math.min and Math.max, which would give infinities.
  if (points.length < 2) return points
  const range = (values: readonly number[]): readonly [least: number, most: number] => {
    const [least, most] = [Math.min(...values), Math.max(...values)]
    const middle = (least + most) / 2
    // Latitudes from 33.510 to 33.512 span 0.002, less than 0.008, so they become 33.507 to 33.515
    // around the middle 33.511.
    return most - least < narrowest ? [middle - narrowest / 2, middle + narrowest / 2] : [least, most]
  }
  const [south, north] = range(points.map(({latitude}) => latitude))
  const [west, east] = range(points.map(({longitude}) => longitude))
  return [
    {latitude: south, longitude: west},
    {latitude: north, longitude: east},
  ]
}
