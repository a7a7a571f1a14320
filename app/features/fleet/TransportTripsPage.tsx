import {type ReactElement, useState} from 'react'
import {View} from 'react-native'
import {Button} from '#/components/Button'
import {useIsInEmbeddedPane} from '#/components/embeddedPane'
import {useLoadingOverlay} from '#/components/floating/loadingOverlay'
import {HolderList} from '#/components/HolderList'
import {IconButton} from '#/components/IconButton'
import {KeptView} from '#/components/KeptView'
import {Screen} from '#/components/Screen'
import {searchDelay} from '#/components/SearchBar'
import {SearchField} from '#/components/SearchField'
import {SegmentedChoice} from '#/components/SegmentedChoice'
import {useReloadWhileShown} from '#/components/useReloadWhileShown'
import {BusCard} from '#/features/fleet/BusCard'
import {BusTripsCard} from '#/features/fleet/BusTripsCard'
import {LiveTripCard} from '#/features/fleet/LiveTripCard'
import {LiveTripsCubit} from '#/features/fleet/LiveTripsCubit'
import {addBusIcon} from '#/icons/addBusIcon'
import {busIcon} from '#/icons/busIcon'
import {mapTrifoldIcon} from '#/icons/mapTrifoldIcon'
import {BusListCubit} from '#/school/transport/BusListCubit'
import {filterOverviewRows} from '#/school/transport/busOverviewRows'
import {TripListCubit} from '#/school/transport/TripListCubit'
import {isGeneralSupervisorSession} from '#/session/SessionState'
import {useSession} from '#/session/useSession'
import type {ScreenProps} from '#/shell/router/Route'
import {Router} from '#/shell/router/Router'
import {service} from '#/shell/service'
import {useTexts} from '#/shell/texts/useTexts'
import {beside} from '#/shell/theme/layouts'
import {space} from '#/shell/theme/measures'
import {useHolder, useHolderState, useLoad} from '#/state/useHolder'

export type TransportSegment = 'trips' | 'buses' | 'running'

const period = 10_000

/** The school's buses and their trips; running ones show without a tap. */
export function TransportTripsPage({extra}: ScreenProps<TransportSegment | undefined>) {
  const {t} = useTexts()
  const isTab = useIsInEmbeddedPane()
  const isHead = isGeneralSupervisorSession(useSession())
  const [segment, setSegment] = useState(extra ?? 'trips')
  const router = service(Router)
  const showDistribution = isHead && (
    <IconButton
      icon={mapTrifoldIcon}
      label={t('Student distribution')}
      onPress={() => router.push('/supervisor/student-distribution')}
    />
  )
  const choice = (
    <View style={beside.small}>
      <View style={{flex: 1}}>
        <SegmentedChoice
          label={t('transport.tripsPage.title')}
          value={segment}
          onChange={setSegment}
          options={[
            {value: 'trips', label: t('transport.segment.trips')},
            {value: 'buses', label: t('Buses')},
            {value: 'running', label: t('Running')},
          ]}
        />
      </View>
      {isTab ? showDistribution : null}
    </View>
  )
  return (
    <Screen
      title={t('transport.tripsPage.title')}
      subtitle={t('transport.tripsPage.subtitle')}
      actions={showDistribution}
      action={
        isHead && segment === 'buses' ? (
          <Button
            icon={addBusIcon}
            label={t('New bus')}
            onPress={() => router.push('/supervisor/bus-edit')}
          />
        ) : null
      }
    >
      {segments.map(([name, Segment]) => (
        <KeptView key={name} isShown={name === segment}>
          <Segment choice={choice} onAddBus={() => setSegment('buses')} />
        </KeptView>
      ))}
    </Screen>
  )
}

interface SegmentProps {
  /** Leads to the other segments; scrolls away with the list. */
  choice: ReactElement
  /** Trips belong to a bus: it comes first. */
  onAddBus: () => void
}

function Trips({choice, onAddBus}: SegmentProps) {
  const {t} = useTexts()
  const trips = useHolder(TripListCubit)
  const {speedLimitKmh} = useHolderState(trips)
  const [search, setSearch] = useState('')
  const isHead = isGeneralSupervisorSession(useSession())
  useLoad(() => trips.loadTrips())
  useReloadWhileShown(trips, 'rows', period)
  return (
    <HolderList
      holder={trips}
      part="rows"
      rowHeight={190}
      siftedBy={search}
      intro={
        <View style={{gap: space.medium, paddingBottom: space.medium}}>
          {choice}
          <SearchField hint={t('transport.trips.search')} onChange={setSearch} delay={250} />
        </View>
      }
      select={rows => filterOverviewRows(rows, search)}
      keyOf={({templates}) => templates[0].id}
      nameOf={({templates}) => templates[0].name}
      empty={
        search.trim()
          ? {icon: busIcon, message: t('transport.trips.noMatch')}
          : {
              icon: busIcon,
              message: t('No trips yet'),
              ...(isHead && {
                detail: t('transport.trips.emptyHint'),
                actionLabel: t('Buses'),
                onAction: onAddBus,
              }),
            }
      }
      row={row => <BusTripsCard row={row} speedLimitKmh={speedLimitKmh} />}
    />
  )
}

function Buses({choice}: SegmentProps) {
  const {t} = useTexts()
  const buses = useHolder(BusListCubit)
  const [search, setSearch] = useState('')
  useLoadingOverlay(useHolderState(buses, state => state.saving))
  useLoad(() => buses.loadBuses(search), [search])
  useReloadWhileShown(buses, 'buses', period)
  return (
    <HolderList
      holder={buses}
      part="buses"
      rowHeight={180}
      search={search}
      intro={
        <View style={{gap: space.medium, paddingBottom: space.medium}}>
          {choice}
          <SearchField hint={t('Search by bus or trip name')} onChange={setSearch} delay={searchDelay} />
        </View>
      }
      empty={{icon: busIcon, message: t(search.trim() ? 'No results' : 'No buses yet')}}
      row={bus => <BusCard bus={bus} />}
    />
  )
}

function Running({choice}: SegmentProps) {
  const {t} = useTexts()
  const live = useHolder(LiveTripsCubit)
  const {school} = useHolderState(live)
  useLoad(() => live.loadTrips())
  useReloadWhileShown(live, 'trips', period)
  return (
    <HolderList
      holder={live}
      part="trips"
      rowHeight={110}
      intro={
        <View style={{gap: space.medium, paddingBottom: space.medium}}>
          {choice}
          <Button
            isWide
            look="tinted"
            icon={mapTrifoldIcon}
            label={t('Show all on map')}
            onPress={() => service(Router).push('/supervisor/fleet-live')}
          />
        </View>
      }
      nameOf={({bus}) => bus?.name}
      empty={{icon: busIcon, message: t('No trips running now')}}
      row={trip => <LiveTripCard trip={trip} speedLimitKmh={school?.speedLimitKmh} hasButton />}
    />
  )
}

const segments = [
  ['trips', Trips],
  ['buses', Buses],
  ['running', Running],
] as const
