import {View} from 'react-native'
import {HolderList} from '#/components/HolderList'
import {IconTile} from '#/components/IconTile'
import {Screen} from '#/components/Screen'
import {StatusChip} from '#/components/StatusChip'
import {SurfaceCard} from '#/components/SurfaceCard'
import {Text} from '#/components/Text'
import {pathIcon} from '#/icons/pathIcon'
import {seatIcon} from '#/icons/seatIcon'
import {type BusOverviewRow, tripsWithVacantSeats, vacantSeatsOf} from '#/school/transport/busOverviewRows'
import {tripPairName} from '#/school/transport/pairTripTemplates'
import {occupancyText} from '#/school/transport/records'
import {TripListCubit} from '#/school/transport/TripListCubit'
import {useNoTripsYet} from '#/school/transport/useNoTripsYet'
import {mayAssignRiders} from '#/session/permissions'
import {useSession} from '#/session/useSession'
import {Router} from '#/shell/router/Router'
import {service} from '#/shell/service'
import {useTexts} from '#/shell/texts/useTexts'
import {beside, wrapped} from '#/shell/theme/layouts'
import {space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'
import {useHolder, useHolderState, useLoad} from '#/state/useHolder'

/** The trips with free seats, the emptiest buses first. */
export function UnderCapacityTripsScreen() {
  const {t} = useTexts()
  const trips = useHolder(TripListCubit)
  const {rows} = useHolderState(trips)
  const noTripsYet = useNoTripsYet(() => trips.reload('rows'))
  useLoad(() => trips.loadTrips())
  return (
    <Screen
      title={t('Trips with vacant seats')}
      subtitle={t('Trips carrying fewer students than the bus capacity')}
    >
      <HolderList
        holder={trips}
        part="rows"
        rowHeight={76}
        select={tripsWithVacantSeats}
        keyOf={({templates}) => templates[0].id}
        nameOf={({templates}) => tripPairName(templates)}
        empty={rows.length > 0 ? {icon: seatIcon, message: t('All trips are at full capacity')} : noTripsYet}
        row={row => <VacantSeatsCard row={row} />}
      />
    </Screen>
  )
}

function VacantSeatsCard({row}: {row: BusOverviewRow}) {
  const {t} = useTexts()
  const colors = useColors()
  const {bus, templates} = row
  const [first] = templates
  const mayAssign = mayAssignRiders(useSession())
  const openPeople = () =>
    void service(Router).push('/supervisor/bus-people', {busId: bus.id, templateId: first.id})
  return (
    <SurfaceCard padding={space.medium} onPress={mayAssign ? openPeople : undefined}>
      <View style={beside.medium}>
        <IconTile icon={pathIcon} />
        <View style={[wrapped.small, {flex: 1}]}>
          <View style={{flexGrow: 1, flexBasis: 120}}>
            <Text weight="bold">{first.name}</Text>
            <Text variant="caption" tone="muted">
              {`${bus.name} · ${occupancyText(first, bus)}`}
            </Text>
          </View>
          <StatusChip
            icon={seatIcon}
            color={colors.warning}
            label={t('transport.vacantSeats', {count: vacantSeatsOf(row)})}
          />
        </View>
      </View>
    </SurfaceCard>
  )
}
