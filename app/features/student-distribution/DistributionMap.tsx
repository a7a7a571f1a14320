import {type RefObject, useEffect, useRef, useState} from 'react'
import type {View} from 'react-native'
import {fitCameraToPoints} from '#/components/map/fitCameraToPoints'
import {MapCanvas} from '#/components/map/MapCanvas'
import {defaultMapCentre, normalPoint, pointCollection} from '#/components/map/mapFeatures'
import {tapSize} from '#/components/map/mapLayers'
import {clustering, distributionLayers} from '#/features/student-distribution/distributionLayers'
import {buildDistributionPins, studentsAtSpotsOf} from '#/features/student-distribution/distributionPins'
import {StudentDistributionCubit} from '#/features/student-distribution/StudentDistributionCubit'
import {showStudentOfMap, waitForTrips} from '#/features/student-distribution/showStudentOfMap'
import {showStudentsAtSpotSheet} from '#/features/student-distribution/showStudentsAtSpotSheet'
import type {MapControl, MapSpot} from '#/platform/map/MapControl'
import {useSafeAreaInsets} from '#/platform/safe-area'
import {schoolMarker} from '#/school/transport/schoolMarker'
import {useHolder, useHolderState, usePage} from '#/state/useHolder'

/** In milliseconds: after so long without a move the map is at rest. */
const restTime = 400
const farZoom = 12.5
const framing = {zoom: 15, span: 0.0005}
const images = {'school-icon': schoolMarker}

interface DistributionMapProps {
  /** The view that lies over the map. */
  above: RefObject<View | null>
  below: RefObject<View | null>
  /** Gets the map once it is drawn. */
  onLoad: (map: MapControl) => void
}

/** The homes of all students who ride with a bus. */
export function DistributionMap({above, below, onLoad}: DistributionMapProps) {
  const page = usePage()
  const insets = useSafeAreaInsets()
  const distribution = useHolder(StudentDistributionCubit)
  const {students, focus, schoolPoint, fitPoints} = useHolderState(distribution)
  const [map, setMap] = useState<MapControl>()
  const resting = useRef<ReturnType<typeof setTimeout>>(undefined)
  useEffect(() => () => clearTimeout(resting.current), [])
  useEffect(() => {
    let isHere = true
    above.current?.measure((_left, top, _width, height) =>
      below.current?.measure((...[, , , heightBelow]) => {
        const padding = {
          ...{left: 40, right: 40},
          top: Math.max(220, top + height + 24),
          bottom: Math.max(120, heightBelow + 36 + insets.bottom),
        }
        if (isHere) fitCameraToPoints(map, fitPoints, {...framing, padding})
      }),
    )
    return () => {
      isHere = false
    }
  }, [map, fitPoints])

  const reloadVisibleRegion = (drawn: MapControl) => {
    clearTimeout(resting.current)
    resting.current = setTimeout(async () => {
      const region = await drawn.readVisibleRegion()
      if (region) await distribution.loadForBounds(region)
    }, restTime)
  }
  const begin = async (drawn: MapControl) => {
    setMap(drawn)
    onLoad(drawn)
    if (await distribution.loadInitial()) return
    const {schoolPoint} = distribution.state
    if (schoolPoint) drawn.moveTo(normalPoint(schoolPoint), farZoom)
    reloadVisibleRegion(drawn)
  }
  const onDistributionMapTap = async (drawn: MapControl, spot: MapSpot) => {
    const [cluster] = await drawn.featuresAt(spot, ['dist-clusters'])
    if (cluster?.geometry.type === 'Point') {
      const [longitude, latitude] = cluster.geometry.coordinates as [number, number]
      return drawn.moveTo({latitude, longitude}, drawn.camera.zoom + 2)
    }
    const pins = await drawn.featuresAt(spot, ['dist-pins', 'dist-stack-badge'], tapSize)
    const tapped = pins.map(({properties}) => String(properties?.user_id))
    const here = studentsAtSpotsOf(tapped, distribution.state.students)
    if (here.length === 0) return
    if (here.length > 1) await waitForTrips(distribution, here)
    const {trips, focus} = distribution.state
    const chosen =
      here.length > 1
        ? await showStudentsAtSpotSheet(page, {students: here, trips, members: focus?.members})
        : here[0]!.user_id
    if (chosen) await showStudentOfMap(page, distribution, chosen)
  }

  const pins = {data: buildDistributionPins(students, focus?.members), cluster: clustering}
  const school = {data: pointCollection(schoolPoint)}
  return (
    <MapCanvas
      camera={{centre: normalPoint(schoolPoint ?? defaultMapCentre), zoom: farZoom}}
      images={images}
      sources={{'dist-src': pins, 'dist-school-src': school}}
      layers={distributionLayers}
      onLoad={drawn => void begin(drawn)}
      onRest={() => map && reloadVisibleRegion(map)}
      onTap={spot => void (map && onDistributionMapTap(map, spot))}
    />
  )
}
