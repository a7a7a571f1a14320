import {View} from 'react-native'
import {Button} from '#/components/Button'
import {formatHourMinute, formatIsoDate, parseSchoolTime} from '#/components/format/dates'
import {isolatedName, isolatedText} from '#/components/format/isolatedText'
import {useToday} from '#/components/format/useNow'
import {Icon} from '#/components/Icon'
import {IconTile} from '#/components/IconTile'
import {StatusChip} from '#/components/StatusChip'
import {SurfaceCard} from '#/components/SurfaceCard'
import {Text} from '#/components/Text'
import {runningTripLook} from '#/features/fleet/runningTripLook'
import {busIcon} from '#/icons/busIcon'
import {caretRightIcon} from '#/icons/caretRightIcon'
import {gpsSlashIcon} from '#/icons/gpsSlashIcon'
import {mapTrifoldIcon} from '#/icons/mapTrifoldIcon'
import {BusSpeedLabel} from '#/school/transport/BusSpeedLabel'
import {formatTripStartedAt} from '#/school/transport/formatTripStartedAt'
import type {LiveTripRecord} from '#/school/transport/records'
import {useIsSilent} from '#/school/transport/useIsSilent'
import {fullNameOf} from '#/session/fullNameOf'
import {Router} from '#/shell/router/Router'
import {service} from '#/shell/service'
import {useTexts} from '#/shell/texts/useTexts'
import {beside, wrapped} from '#/shell/theme/layouts'
import {space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'

interface LiveTripCardProps {
  trip: LiveTripRecord
  speedLimitKmh: number | undefined
  /** Has a button, too, that says where a tap leads. */
  hasButton?: boolean
}

/** A running trip; a tap follows it. */
export function LiveTripCard({trip, speedLimitKmh, hasButton = false}: LiveTripCardProps) {
  const {t} = useTexts()
  const colors = useColors()
  const today = useToday()
  const {bus, started_by, started_at, last_location_at, last_speed_kmh} = trip
  const look = runningTripLook(trip)
  const starter = started_by && fullNameOf(started_by)
  const start = parseSchoolTime(started_at)
  const details = [
    starter && `${t('Started by')}: ${isolatedName(starter)}`,
    start && formatTripStartTime(start, today),
  ]
  const open = () => service(Router).push('/supervisor/transport-trip', trip.bus_id)
  const button = (
    <View style={{padding: space.medium, paddingTop: 0}}>
      <Button isWide look="tinted" icon={mapTrifoldIcon} label={t('Trip map & details')} onPress={open} />
    </View>
  )
  return (
    <SurfaceCard padding={space.medium} onPress={open} trailing={hasButton ? button : undefined} trailsBelow>
      <View style={beside.medium}>
        <IconTile icon={busIcon} color={colors.amber} />
        <View style={{flex: 1, gap: space.tiny}}>
          <View style={wrapped.small}>
            <Text weight="bold">{bus?.name ?? t('Buses')}</Text>
            <StatusChip label={t(look.label)} color={look.color} isDense />
          </View>
          {bus?.plate_number ? <Text tone="muted">{isolatedText(bus.plate_number)}</Text> : null}
          <Text variant="caption" tone="muted">
            {details.filter(Boolean).join(' · ')}
          </Text>
          <View style={wrapped.small}>
            <BusSpeedLabel speedKmh={last_speed_kmh} limitKmh={speedLimitKmh} />
            {useIsSilent(last_location_at) ? (
              <StatusChip
                icon={gpsSlashIcon}
                label={t('transport.noRecentPosition')}
                color={colors.warning}
              />
            ) : null}
          </View>
        </View>
        <Icon icon={caretRightIcon} size={16} color={colors.asText(colors.mutedText)} directional />
      </View>
    </SurfaceCard>
  )
}

/** A trip that began before midnight, or was never ended, shows its day. */
const formatTripStartTime = (start: Date, today: string): string =>
  formatIsoDate(start) === today ? isolatedText(formatHourMinute(start)) : formatTripStartedAt(start)
