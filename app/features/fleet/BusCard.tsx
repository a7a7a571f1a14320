import {View} from 'react-native'
import {Button} from '#/components/Button'
import {confirmDeletion} from '#/components/deletion/confirmDeletion'
import {EditDeleteMenu} from '#/components/EditDeleteMenu'
import {isolatedText} from '#/components/format/isolatedText'
import {IconTile} from '#/components/IconTile'
import {StatusChip} from '#/components/StatusChip'
import {SurfaceCard} from '#/components/SurfaceCard'
import {useScreenSize} from '#/components/screenSize'
import {Text} from '#/components/Text'
import {InfoPill} from '#/features/fleet/InfoPill'
import {runningTripLook} from '#/features/fleet/runningTripLook'
import {broadcastIcon} from '#/icons/broadcastIcon'
import {busIcon} from '#/icons/busIcon'
import {pathIcon} from '#/icons/pathIcon'
import {playIcon} from '#/icons/playIcon'
import {seatIcon} from '#/icons/seatIcon'
import {usersThreeIcon} from '#/icons/usersThreeIcon'
import {BusListCubit} from '#/school/transport/BusListCubit'
import type {BusListItemFields} from '#/school/transport/fragments.generated'
import {isGeneralSupervisorSession} from '#/session/SessionState'
import {useSession} from '#/session/useSession'
import {Router} from '#/shell/router/Router'
import {service} from '#/shell/service'
import {useTexts} from '#/shell/texts/useTexts'
import {beside, stacked, wrapped} from '#/shell/theme/layouts'
import {space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'
import {useHolder, usePage} from '#/state/useHolder'

/** One of the school's buses, with its seats, its students and its running trip. */
export function BusCard({bus}: {bus: BusListItemFields}) {
  const {t} = useTexts()
  const colors = useColors()
  const page = usePage()
  const buses = useHolder(BusListCubit)
  const isHead = isGeneralSupervisorSession(useSession())
  const {id, name, plate_number, capacity, trips_count, avg_students_per_trip, active_trip} = bus
  const state = active_trip ? runningTripLook(active_trip) : {label: 'Idle' as const, color: colors.mutedText}
  const router = service(Router)
  // Where there is room, the buttons of all cards stand below one another.
  const half = {flexGrow: 1, flexBasis: useScreenSize() === 'phone' ? 'auto' : 0} as const
  const remove = async () => {
    const riders = avg_students_per_trip ? `\n\n${t('transport.trips.ridersToMove')}` : ''
    const message = `${t('Delete this bus? This cannot be undone.')}${riders}`
    const confirmLabel = t('Delete')
    if (await confirmDeletion(page, {subject: name, message, confirmLabel})) void buses.deleteBus(id)
  }
  return (
    <SurfaceCard padding={space.medium}>
      <View style={stacked.medium}>
        <View style={beside.medium}>
          <IconTile icon={busIcon} color={colors.amber} />
          <View style={{flex: 1, gap: space.hair}}>
            <View style={wrapped.small}>
              <Text weight="bold">{name}</Text>
              <StatusChip label={t(state.label)} color={state.color} isDense />
            </View>
            {plate_number ? <Text tone="muted">{isolatedText(plate_number)}</Text> : null}
          </View>
          {isHead ? (
            <EditDeleteMenu onEdit={() => router.push('/supervisor/bus-edit', id)} onDelete={remove} />
          ) : null}
        </View>
        <View style={wrapped.small}>
          <InfoPill icon={pathIcon} label={t('Trip templates')} value={String(trips_count)} />
          {capacity === null ? null : (
            <InfoPill icon={seatIcon} label={t('Capacity')} value={String(capacity)} />
          )}
          <InfoPill
            icon={usersThreeIcon}
            label={t('Avg students/trip')}
            value={String(Math.round((avg_students_per_trip ?? 0) * 10) / 10)}
          />
        </View>
        <View style={wrapped.small}>
          <View style={half}>
            <Button
              isWide
              icon={active_trip ? broadcastIcon : playIcon}
              directional
              label={t(active_trip ? 'Follow the trip' : 'Start a trip')}
              onPress={() => router.push('/supervisor/transport-trip', id)}
            />
          </View>
          {isHead ? (
            <View style={half}>
              <Button
                isWide
                look="tinted"
                icon={pathIcon}
                label={t('Trip templates')}
                onPress={() => router.push('/supervisor/bus-trips', id)}
              />
            </View>
          ) : null}
        </View>
      </View>
    </SurfaceCard>
  )
}
