import {View} from 'react-native'
import type {BusTripDirection} from '#/api/types.generated'
import {Icon} from '#/components/Icon'
import {Text} from '#/components/Text'
import {etaTextOrNull} from '#/features/bus-trip/etaText'
import {directionLook} from '#/school/transport/directionLook'
import {isReturnTrip} from '#/school/transport/records'
import {useTexts} from '#/shell/texts/useTexts'
import {useColors} from '#/shell/theme/useColors'

interface TripHeadingProps {
  direction: BusTripDirection
  detail?: string
  schoolEtaSeconds: number | undefined
}

/** Where a trip under way goes, and when it will be at the school. */
export function TripHeading({direction, detail, schoolEtaSeconds}: TripHeadingProps) {
  const texts = useTexts()
  const {t} = texts
  const colors = useColors()
  const eta = etaTextOrNull(schoolEtaSeconds, texts)?.toLowerCase()
  return (
    <>
      <Icon icon={directionLook({direction}).icon} size={28} color={colors.asText(colors.brand)} />
      <View style={{flex: 1}}>
        <Text variant="label" weight="bold">
          {t(isReturnTrip({direction}) ? 'On the way home' : 'On the way to school')}
        </Text>
        {detail ? (
          <Text variant="caption" tone="muted" numberOfLines={1}>
            {detail}
          </Text>
        ) : null}
        {eta ? (
          <Text variant="label" weight="bold" tone="accent">
            {t('School arrival in {dur}', {dur: eta})}
          </Text>
        ) : null}
      </View>
    </>
  )
}
