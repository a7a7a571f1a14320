import {useContext, useEffect, useState} from 'react'
import {useLoadingOverlay} from '#/components/floating/loadingOverlay'
import {parseSchoolTime} from '#/components/format/dates'
import {Screen} from '#/components/Screen'
import {BusPickerSection} from '#/features/bus-trip/BusPickerSection'
import {BusTripCubit} from '#/features/bus-trip/BusTripCubit'
import {bringPageToFront} from '#/features/bus-trip/bringPageToFront'
import type {TripToOpen} from '#/features/bus-trip/routes'
import {TripRunView} from '#/features/bus-trip/TripRunView'
import {TripSetUp} from '#/features/bus-trip/TripSetUp'
import {RunningTripMarkerStore} from '#/features/trip-tracking/RunningTripMarkerStore'
import {addLaunchIntentListener, removeLaunchIntentListener} from '#/platform/launch-intents'
import {formatTripStartedAt} from '#/school/transport/formatTripStartedAt'
import {PageKey} from '#/shell/router/PageKey'
import type {Pages} from '#/shell/router/Pages'
import type {ScreenProps} from '#/shell/router/Route'
import {useReturn} from '#/shell/router/shown'
import {service} from '#/shell/service'
import {useTexts} from '#/shell/texts/useTexts'
import {useHolder, useHolderState, useLoad} from '#/state/useHolder'

/** The page on which a driver starts and drives his trip, and others follow it. */
export function BusTripsScreen({extra}: ScreenProps<Pages['/supervisor/transport-trip']>) {
  const {t} = useTexts()
  const asked = typeof extra === 'string' ? {busId: extra} : (extra ?? {})
  const trip = useHolder(BusTripCubit)
  const {bus, activeTrip, tripBusy} = useHolderState(trip)
  // Where the bus is known, the list of buses is not shown while it loads.
  const [isBusKnown] = useState(
    () => !!(asked.busId ?? asked.tripId ?? service(RunningTripMarkerStore).read()),
  )
  useLoad(() => open(trip, asked))
  useLoadingOverlay(tripBusy, t('Saving'))
  useReturn(() => trip.state.busId && trip.selectBus(trip.state.busId))
  useComingToFront(trip)
  const start = activeTrip && parseSchoolTime(activeTrip.started_at)
  return (
    <Screen
      title={bus?.name || t('Bus Trips')}
      subtitle={start ? `${t('Started')}: ${formatTripStartedAt(start)}` : t('Start and manage bus trips')}
    >
      <Content onlyId={asked.only === 'true' ? asked.templateId : undefined} isBusKnown={isBusKnown} />
    </Screen>
  )
}

function Content({onlyId, isBusKnown}: {onlyId: string | undefined; isBusKnown: boolean}) {
  const trip = useHolder(BusTripCubit)
  const {busId, activeTrip, loads} = useHolderState(trip)
  const [hasRun, setHasRun] = useState(false)
  if (activeTrip && !hasRun) setHasRun(true)
  if (activeTrip) return <TripRunView activeTrip={activeTrip} />
  if (!busId && !loads.bus && !isBusKnown) return <BusPickerSection onPick={id => trip.selectBus(id)} />
  // A page that was opened for the trip to school offers the way home after it.
  return <TripSetUp onlyId={hasRun ? undefined : onlyId} />
}

/** An address does not name a trip: the phone of its driver knows which one is running. */
function open(trip: BusTripCubit, {busId, tripId, templateId}: TripToOpen) {
  if (!busId && tripId) return trip.openTripById(tripId)
  const present = busId ?? service(RunningTripMarkerStore).read()?.busId
  return present ? trip.selectBus(present, templateId) : undefined
}

/** The notification that stands while the phone tells its position leads back to the trip, from any page. */
function useComingToFront(trip: BusTripCubit) {
  const key = useContext(PageKey)
  useEffect(() => {
    const comeToFront = () => {
      if (key !== undefined && trip.tracking.ownsTracking) bringPageToFront(key)
    }
    addLaunchIntentListener(comeToFront)
    return () => removeLaunchIntentListener(comeToFront)
  }, [trip])
}
