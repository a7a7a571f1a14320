/*
 * Draws the rows of a trip's history: a student's event, or a stretch of speeding. Both hand their
 * icon, colour, time and texts to the shared Row, which sets the layout, the selection and the
 * time at the end. Times arrive as strings and pass through timeOf, so they look the same
 * throughout.
 */
import type {ReactNode} from 'react'
import {View} from 'react-native'
import {formatHourMinute, parseSchoolTime} from '#/components/format/dates'
import {isolatedRangeText, isolatedText} from '#/components/format/isolatedText'
import type {IconShape} from '#/components/Icon'
import {IconTile} from '#/components/IconTile'
import {Pressable} from '#/components/Pressable'
import {Text} from '#/components/Text'
import {type KnownTripEvent, tripEventLook} from '#/features/trip-history/tripEventLook'
import {gaugeIcon} from '#/icons/gaugeIcon'
import {personFullName, type TripOverspeedRecord} from '#/school/transport/records'
import {useTexts} from '#/shell/texts/useTexts'
import {withOpacity} from '#/shell/theme/contrast'
import {space, tinted} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'

interface TripEventRowProps {
  event: KnownTripEvent
  isSelected: boolean
  onPress: () => void
}

/** An event of a student, with its time. */
export function TripEventRow({event, isSelected, onPress}: TripEventRowProps) {
  const {t} = useTexts()
  const colors = useColors()
  // The icon, colour and label all come from this lookup, so the row itself doesn't tell kinds of
  // events apart.
  const look = tripEventLook(event)
  return (
    <Row
      icon={look.icon}
      color={look.color(colors)}
      time={event.occurred_at}
      isSelected={isSelected}
      onPress={onPress}
    >
      <Text weight="medium">{personFullName(event.student)}</Text>
      <Text variant="caption" tone="muted">
        {t(look.label)}
      </Text>
    </Row>
  )
}

/** A stretch on which the bus was too fast. */
export function OverspeedRow({overspeed, onPress}: {overspeed: TripOverspeedRecord; onPress: () => void}) {
  const {t} = useTexts()
  const colors = useColors()
  // The time at the row's end is max_at, while the caption gives the range from started_at to
  // last_over_at.
  const {max_speed_kmh, limit_kmh, started_at, last_over_at, max_at} = overspeed
  // The top speed is rounded for display, so 83.6 reads 84; the limit is shown as it is.
  const named = {speed: String(Math.round(max_speed_kmh)), limit: String(limit_kmh)}
  return (
    <Row icon={gaugeIcon} color={colors.error} time={max_at} onPress={onPress}>
      <Text weight="medium" color={colors.asText(colors.error)}>
        {t('transport.overspeed.event', named)}
      </Text>
      <Text variant="caption" tone="muted">
        {isolatedRangeText(timeOf(started_at), timeOf(last_over_at))}
      </Text>
    </Row>
  )
}

interface RowProps {
  icon: IconShape
  color: string
  time: string
  /**
   * Left out by OverspeedRow, which therefore never appears selected.
   */
  isSelected?: boolean
  onPress: () => void
  children: ReactNode
}

/**
 * The selection shows twice, in the tinted background and in isChosen on the Pressable. The middle
 * part takes the free width, which keeps the time at the row's end.
 */
function Row({icon, color, time, isSelected = false, onPress, children}: RowProps) {
  const colors = useColors()
  return (
    <Pressable
      onPress={onPress}
      isChosen={isSelected}
      style={{
        flexDirection: 'row',
        alignItems: 'center',
        gap: space.medium,
        minHeight: 64,
        paddingHorizontal: space.large,
        backgroundColor: isSelected ? withOpacity(colors.brand, tinted) : undefined,
      }}
    >
      <IconTile icon={icon} color={color} size={36} />
      <View style={{flex: 1}}>{children}</View>
      <Text weight="bold">{isolatedText(timeOf(time))}</Text>
    </Pressable>
  )
}

/**
 * A string that can't be parsed gives an empty text, so the row still appears, just without its
 * time.
 */
function timeOf(instant: string): string {
  const date = parseSchoolTime(instant)
  return date ? formatHourMinute(date) : ''
}
