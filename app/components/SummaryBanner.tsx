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
        padding: space.large,
        borderRadius: corners.larger,
        backgroundColor: colors.asFill(colors.brand),
      }}
    >
      <View
        style={{
          position: 'absolute',
          end: space.large,
          top: 0,
          bottom: 0,
          justifyContent: 'center',
          opacity: 0.2,
        }}
      >
        <Icon icon={icon} size={80} color={colors.onFill} look="fill" />
      </View>
      <Text variant="display" tone="onFill">
        {count}
      </Text>
      <Text tone="onFill">{label}</Text>
    </View>
  )
}
