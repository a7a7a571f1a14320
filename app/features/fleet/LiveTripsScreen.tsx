import {useState} from 'react'
import {ScrollView, View} from 'react-native'
import {HolderList} from '#/components/HolderList'
import {defaultMapCentre, pointOrNone} from '#/components/map/mapFeatures'
import {PanelHeight} from '#/components/map/PanelHeight'
import {panelColumn, ResizableBottomPanel} from '#/components/map/ResizableBottomPanel'
import {Screen} from '#/components/Screen'
import {useCoveredFoot} from '#/components/screenSize'
import {Text} from '#/components/Text'
import {useReloadWhileShown} from '#/components/useReloadWhileShown'
import {type FleetBusEntry, FleetBusesMap} from '#/features/fleet/FleetBusesMap'
import {LiveTripCard} from '#/features/fleet/LiveTripCard'
import {LiveTripsCubit} from '#/features/fleet/LiveTripsCubit'
import {busIcon} from '#/icons/busIcon'
import {steadyBar} from '#/platform/scroll-bar'
import {Router} from '#/shell/router/Router'
import {service} from '#/shell/service'
import {useTexts} from '#/shell/texts/useTexts'
import {space} from '#/shell/theme/measures'
import {useHolder, useHolderState, useLoad, useOwnHolder} from '#/state/useHolder'

const period = 15_000

/** The map of all running buses. */
export function LiveTripsScreen() {
  const {t} = useTexts()
  const live = useHolder(LiveTripsCubit)
  const {trips} = useHolderState(live)
  useLoad(() => live.loadTrips())
  useReloadWhileShown(live, 'trips', period)
  return (
    <Screen title={t('Live trips')} subtitle={t('All buses currently on a trip')}>
      {trips.length > 0 ? (
        <LiveTripsView />
      ) : (
        <HolderList
          holder={live}
          part="trips"
          empty={{icon: busIcon, message: t('No trips running now')}}
          row={() => null}
        />
      )}
    </Screen>
  )
}

function LiveTripsView() {
  const {t} = useTexts()
  const height = useOwnHolder(() => new PanelHeight(0.34))
  const {trips, school} = useHolderState(useHolder(LiveTripsCubit))
  const limit = school?.speedLimitKmh
  const buses = trips.flatMap((trip): FleetBusEntry[] => {
    const point = pointOrNone(trip.last_latitude, trip.last_longitude)
    const speed = trip.last_speed_kmh
    if (!point) return []
    return [
      {
        busId: trip.bus_id,
        point,
        direction: trip.direction,
        speedText: speed === null ? undefined : t('transport.speed.kmh', {value: Math.round(speed)}),
        isTooFast: speed !== null && limit !== undefined && speed > limit,
      },
    ]
  })
  const foot = useCoveredFoot()
  const [centre] = useState(school?.place ?? buses[0]?.point ?? defaultMapCentre)
  return (
    <View style={{flex: 1}}>
      <FleetBusesMap
        centre={centre}
        school={school?.place}
        buses={buses}
        onBusTap={busId => service(Router).push('/supervisor/transport-trip', busId)}
      />
      <ResizableBottomPanel
        height={height}
        lowest={0.14}
        highest={0.85}
        header={
          <View style={{paddingHorizontal: space.large, paddingBottom: space.medium}}>
            <Text role="heading" variant="subtitle" weight="bold">
              {`${t('Live trips')} · ${trips.length}`}
            </Text>
          </View>
        }
      >
        <ScrollView
          style={steadyBar}
          tabIndex={-1}
          contentContainerStyle={{
            ...panelColumn,
            gap: space.small,
            padding: space.medium,
            paddingBottom: space.larger + foot,
          }}
        >
          {trips.map(trip => (
            <LiveTripCard key={trip.id} trip={trip} speedLimitKmh={limit} />
          ))}
        </ScrollView>
      </ResizableBottomPanel>
    </View>
  )
}
