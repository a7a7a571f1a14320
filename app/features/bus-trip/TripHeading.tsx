import type {ReactNode} from 'react'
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
  children?: ReactNode
}

/** The direction of a running trip. */
export function TripHeading({direction, detail, children}: TripHeadingProps) {
  const {t} = useTexts()
  const colors = useColors()
  return (
    <>
      <Icon icon={directionLook({direction}).icon} size={28} color={colors.asText(colors.brand)} />
      <View style={{flex: 1}}>
        <Text variant="label" weight="bold" numberOfLines={2}>
          {t(isReturnTrip({direction}) ? 'On the way home' : 'On the way to school')}
        </Text>
        {detail ? (
          <Text variant="caption" tone="muted" numberOfLines={1}>
            {detail}
          </Text>
        ) : null}
        {children}
      </View>
    </>
  )
}

/** The time of arrival at the school. */
export function SchoolArrival({seconds}: {seconds: number | undefined}) {
  const texts = useTexts()
  const eta = etaTextOrNull(seconds, texts)?.toLowerCase()
  if (!eta) return null
  return (
    <Text variant="label" weight="bold" tone="accent" grow>
      {texts.t('School arrival in {dur}', {dur: eta})}
    </Text>
  )
}
