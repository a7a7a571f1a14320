/*
 * Lays a small key over the top of the map: one card for the colours, and a second one when the
 * trip has no path. The colours are written here by hand, so indigo for the path and amber for
 * events must agree with what the map draws.
 */
import {View} from 'react-native'
import {Icon} from '#/components/Icon'
import {MapLegendDot} from '#/components/map/MapLegendDot'
import {Text} from '#/components/Text'
import {gpsSlashIcon} from '#/icons/gpsSlashIcon'
import {useTexts} from '#/shell/texts/useTexts'
import {wrapped} from '#/shell/theme/layouts'
import {corners, space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'

/** The meaning of the map's lines and dots. */
export function TripMapLegend({hasPath}: {hasPath: boolean}) {
  const {t} = useTexts()
  const colors = useColors()
  // Shared by both cards, so that they look alike.
  const card = {
    ...wrapped.small,
    columnGap: space.large,
    paddingHorizontal: space.medium,
    paddingVertical: space.small,
    borderRadius: corners.medium,
    backgroundColor: colors.surface,
    opacity: 0.95,
  } as const
  // Without pointerEvents none, the overlay would take the touches meant for the map under it.
  return (
    <View
      pointerEvents="none"
      style={{position: 'absolute', top: 16, start: 16, end: 16, gap: space.small, alignItems: 'flex-start'}}
    >
      <View style={card}>
        <MapLegendDot label={t('Bus path')} color={colors.indigo} />
        <MapLegendDot label={t('Trip events')} color={colors.amber} />
      </View>
      {hasPath ? null : (
        <View style={card}>
          <Icon icon={gpsSlashIcon} size={16} color={colors.asText(colors.mutedText)} />
          <Text variant="caption">{t('No recorded path for this trip')}</Text>
        </View>
      )}
    </View>
  )
}
