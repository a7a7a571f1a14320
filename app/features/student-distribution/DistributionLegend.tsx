import {View} from 'react-native'
import {Icon} from '#/components/Icon'
import {MapLegendDot} from '#/components/map/MapLegendDot'
import {Text} from '#/components/Text'
import {pinGroupColors} from '#/features/student-distribution/distributionPins'
import {graduationCapIcon} from '#/icons/graduationCapIcon'
import {schoolColor} from '#/school/transport/schoolMarker'
import {useTexts} from '#/shell/texts/useTexts'
import {withOpacity} from '#/shell/theme/contrast'
import {beside} from '#/shell/theme/layouts'
import {corners, space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'

/** The meaning of the pins' colours. */
export function DistributionLegend({hasFocus}: {hasFocus: boolean}) {
  const {t} = useTexts()
  const colors = useColors()
  const {focused, other, unassigned} = pinGroupColors
  return (
    <View
      style={{
        gap: space.tiny,
        padding: space.medium,
        borderRadius: corners.large,
        backgroundColor: withOpacity(colors.surface, 0.88),
      }}
    >
      {hasFocus ? <MapLegendDot color={focused} label={t('transport.dist.legendThis')} /> : null}
      <MapLegendDot
        color={other}
        label={t(hasFocus ? 'transport.dist.legendOther' : 'transport.dist.legendOnTrip')}
      />
      <MapLegendDot color={unassigned} label={t('Without a trip')} />
      <View style={beside.small}>
        <Icon icon={graduationCapIcon} size={16} color={colors.asText(schoolColor)} look="fill" />
        <Text variant="caption">{t('School location')}</Text>
      </View>
    </View>
  )
}
