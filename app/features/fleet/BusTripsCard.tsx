import {View} from 'react-native'
import {IconTile} from '#/components/IconTile'
import {MoreOptionsButton} from '#/components/MoreOptionsButton'
import {StatusChip} from '#/components/StatusChip'
import {SurfaceCard} from '#/components/SurfaceCard'
import {Text} from '#/components/Text'
import {InfoPill} from '#/features/fleet/InfoPill'
import {TripStartFollowButton} from '#/features/fleet/TripStartFollowButton'
import {tripActionOf} from '#/features/fleet/tripActionOf'
import {busIcon} from '#/icons/busIcon'
import {clockCounterClockwiseIcon} from '#/icons/clockCounterClockwiseIcon'
import {identificationBadgeIcon} from '#/icons/identificationBadgeIcon'
import {listNumbersIcon} from '#/icons/listNumbersIcon'
import {pencilSimpleIcon} from '#/icons/pencilSimpleIcon'
import {usersThreeIcon} from '#/icons/usersThreeIcon'
import {BusSpeedLabel} from '#/school/transport/BusSpeedLabel'
import {type BusOverviewRow, isInUse, runningTripOf} from '#/school/transport/busOverviewRows'
import {directionLook} from '#/school/transport/directionLook'
import {
  busLabel,
  isReturnTrip,
  occupancyText,
  startTimeOf,
  type TripTemplateRecord,
} from '#/school/transport/records'
import {mayAssignRiders, mayOperateTrips} from '#/session/permissions'
import {isGeneralSupervisorSession} from '#/session/SessionState'
import {useSession} from '#/session/useSession'
import {Router} from '#/shell/router/Router'
import {service} from '#/shell/service'
import {useTexts} from '#/shell/texts/useTexts'
import {beside, columns, stacked, wrapped} from '#/shell/theme/layouts'
import {space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'

/** A ride with the one back: its free seats, its times, and the buttons that open or start it. */
export function BusTripsCard({row, speedLimitKmh}: {row: BusOverviewRow; speedLimitKmh: number | undefined}) {
  const {t} = useTexts()
  const colors = useColors()
  const {bus, templates} = row
  const [first] = templates
  const running = runningTripOf(row)
  const mayStart = mayOperateTrips(useSession())
  const open = (templateId: string) =>
    service(Router).push('/supervisor/transport-trip', {busId: bus.id, templateId, only: 'true'})
  return (
    <SurfaceCard padding={space.medium}>
      <View style={stacked.medium}>
        <View style={beside.medium}>
          <IconTile icon={busIcon} color={colors.amber} />
          <View style={{flex: 1}}>
            <Text weight="bold" tone={isInUse(row) ? 'text' : 'muted'} numberOfLines={2}>
              {first.name}
            </Text>
            <Text variant="caption" tone="muted" numberOfLines={1}>
              {busLabel(bus)}
            </Text>
          </View>
          <CardMenu row={row} />
        </View>
        <View style={wrapped.small}>
          {running ? <StatusChip label={t('transport.trips.running')} color="#F97316" /> : null}
          {running ? <BusSpeedLabel speedKmh={running.last_speed_kmh} limitKmh={speedLimitKmh} /> : null}
          <InfoPill icon={usersThreeIcon} label={t('Students')} value={occupancyText(first, bus)} />
          <InfoPill
            icon={identificationBadgeIcon}
            label={t('Trip crew')}
            value={String(first.staff.length)}
          />
          {templates.map(template => (
            <TimePill key={template.id} template={template} isOnly={templates.length === 1} />
          ))}
        </View>
        <View style={columns.small}>
          {templates.map(template => {
            const action = tripActionOf(row, template)
            return (
              <TripStartFollowButton
                key={template.id}
                {...action}
                // A user who may not start the trip opens the list of its students.
                {...(action.kind === 'start' && !mayStart && {label: directionLook(template).label})}
                isReturn={isReturnTrip(template)}
                onPress={() => open(template.id)}
              />
            )
          })}
        </View>
      </View>
    </SurfaceCard>
  )
}

/** A ride without a time shows its direction, where nothing else does. */
function TimePill({template, isOnly}: {template: TripTemplateRecord; isOnly: boolean}) {
  const {t} = useTexts()
  const {icon, label} = directionLook(template)
  const time = startTimeOf(template)
  if (!time && !isOnly) return null
  return <InfoPill icon={icon} label={t(label)} value={time ?? t(label)} />
}

function CardMenu({row: {bus, templates}}: {row: BusOverviewRow}) {
  const {t} = useTexts()
  const router = service(Router)
  const session = useSession()
  const isHead = isGeneralSupervisorSession(session)
  const mayOrder = mayOperateTrips(session) || mayAssignRiders(session)
  const isPair = templates.length > 1
  const [first] = templates
  const order = (template: TripTemplateRecord) => router.push('/supervisor/template-order', template)
  const showHistory = ({id, name}: TripTemplateRecord) =>
    router.push('/supervisor/transport-trip/history', {templateId: id, subtitle: name})
  return (
    <MoreOptionsButton
      items={[
        isHead && {
          icon: usersThreeIcon,
          label: t('Manage students & crew'),
          onPress: () => router.push('/supervisor/bus-people', {busId: bus.id, templateId: first.id}),
        },
        ...templates.map(
          template =>
            mayOrder && {
              icon: listNumbersIcon,
              label: t(
                !isPair
                  ? 'transport.trips.orderTrip'
                  : isReturnTrip(template)
                    ? 'transport.trips.orderReturn'
                    : 'transport.trips.orderGo',
              ),
              onPress: () => order(template),
            },
        ),
        ...templates.map(template => ({
          icon: clockCounterClockwiseIcon,
          label: t(
            !isPair
              ? 'History'
              : isReturnTrip(template)
                ? 'transport.trips.historyReturn'
                : 'transport.trips.historyGo',
          ),
          onPress: () => showHistory(template),
        })),
        isHead && {
          icon: pencilSimpleIcon,
          label: t('transport.trips.editBusTrips'),
          onPress: () => router.push('/supervisor/bus-trips', bus.id),
        },
      ]}
    />
  )
}
