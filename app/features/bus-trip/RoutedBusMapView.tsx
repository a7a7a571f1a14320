import {useEffect} from 'react'
import {RoadLegCubit} from '#/components/map/RoadLegCubit'
import type {MapPoint} from '#/platform/map/MapPoint'
import {BusMap, type BusMapProps} from '#/school/transport/BusMap'
import {useHolderState, useOwnHolder} from '#/state/useHolder'

interface RoutedBusMapViewProps extends Omit<BusMapProps, 'route' | 'nextLeg' | 'autoFit'> {
  /** Where the bus goes next: its next stop, or the school. */
  destination: MapPoint | undefined
}

/** The map of a running trip, with the road to its next stop. */
export function RoutedBusMapView({destination, ...map}: RoutedBusMapViewProps) {
  const road = useOwnHolder(() => new RoadLegCubit())
  const {leg} = useHolderState(road)
  const {bus} = map
  useEffect(() => {
    void road.refreshNextLeg(bus, destination)
  }, [bus?.latitude, bus?.longitude, destination?.latitude, destination?.longitude])
  return <BusMap {...map} autoFit nextLeg={leg} />
}
