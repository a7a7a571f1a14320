import {View} from 'react-native'
import {Icon, type IconShape} from '#/components/Icon'
import {Text} from '#/components/Text'
import {corners, space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'

interface SummaryBannerProps {
  icon: IconShape
  count: number
  label: string
}

/** Says above a list how many there are. */
export function SummaryBanner({icon, count, label}: SummaryBannerProps) {
  const colors = useColors()
  return (
    <View
      style={{
        overflow: 'hidden',
        padding: space.large,
        borderRadius: corners.larger,
        backgroundColor: colors.asFill(colors.brand),
      }}
    >
      <View style={{position: 'absolute', end: -12, top: -12, opacity: 0.2}}>
        <Icon icon={icon} size={128} color={colors.onFill} look="fill" />
      </View>
      <Text variant="display" tone="onFill">
        {count}
      </Text>
      <Text tone="onFill">{label}</Text>
    </View>
  )
}
