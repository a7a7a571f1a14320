/*
 * Draws one trip as a pressable card: its direction, its day, its hours, and a chip for its state
 * or length. Everything comes from the record passed in, and the press is left to the caller, so
 * the row keeps no state of its own.
 */
import {View} from 'react-native'
import {formatIsoDate, parseSchoolTime} from '#/components/format/dates'
import {isolatedText} from '#/components/format/isolatedText'
import {Icon} from '#/components/Icon'
import {IconTile} from '#/components/IconTile'
import {StatusChip} from '#/components/StatusChip'
import {SurfaceCard} from '#/components/SurfaceCard'
import {Text} from '#/components/Text'
import {ClosedAutomatically} from '#/features/trip-history/ClosedAutomatically'
import {TripTimeRangeLabel} from '#/features/trip-history/TripTimeRangeLabel'
import {tripDurationText} from '#/features/trip-history/tripDurationText'
import {caretRightIcon} from '#/icons/caretRightIcon'
import {directionLook} from '#/school/transport/directionLook'
import type {BusTripRecord} from '#/school/transport/records'
import {useTexts} from '#/shell/texts/useTexts'
import {beside, wrapped} from '#/shell/theme/layouts'
import {space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'

/** One trip of the past, or of now. */
export function TripListRow({trip, onPress}: {trip: BusTripRecord; onPress: () => void}) {
  const texts = useTexts()
  const {t} = texts
  const colors = useColors()
  const {icon, label} = directionLook(trip)
  // A start that can't be read leaves this undefined, and the row then shows a dash in place of
  // the date.
  const started = parseSchoolTime(trip.started_at)
  // Used only when the status is not ACTIVE, since the chip for a running trip comes first. A trip
  // that is neither active nor has a readable end gets no chip at all, because the duration is
  // then undefined.
  const duration = tripDurationText(trip, texts)
  return (
    <SurfaceCard padding={space.medium} onPress={onPress}>
      <View style={beside.medium}>
        <IconTile icon={icon} color={colors.amber} />
        <View style={{flex: 1, gap: space.hair}}>
          <View style={wrapped.small}>
            <Text weight="bold">{t(label)}</Text>
            {trip.status === 'ACTIVE' ? (
              <StatusChip label={t('Trip in progress')} color={colors.brand} isDense />
            ) : duration ? (
              <StatusChip label={duration} color={colors.brand} isDense />
            ) : null}
          </View>
          <Text variant="caption" tone="muted">
            {started ? isolatedText(formatIsoDate(started)) : '—'}
          </Text>
          <TripTimeRangeLabel trip={trip} />
          {trip.auto_closed ? <ClosedAutomatically /> : null}
        </View>
        <Icon icon={caretRightIcon} size={16} color={colors.asText(colors.mutedText)} directional />
      </View>
    </SurfaceCard>
  )
}
