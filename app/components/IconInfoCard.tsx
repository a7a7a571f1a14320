import {View} from 'react-native'
import {Icon, type IconShape} from '#/components/Icon'
import {Text} from '#/components/Text'
import {withOpacity} from '#/shell/theme/contrast'
import {corners, space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'

interface IconInfoCardProps {
  icon: IconShape
  title: string
  subtitle: string
}

/** A notice that stays on the page. */
export function IconInfoCard({icon, title, subtitle}: IconInfoCardProps) {
  const colors = useColors()
  return (
    <View
      style={{
        flexDirection: 'row',
        gap: space.medium,
        padding: space.medium,
        borderRadius: corners.medium,
        borderWidth: 1,
        borderColor: withOpacity(colors.brand, 0.35),
        backgroundColor: withOpacity(colors.brand, 0.08),
      }}
    >
      <Icon icon={icon} size={22} color={colors.asText(colors.brand)} />
      <View style={{flex: 1, gap: space.tiny}}>
        <Text variant="label" weight="bold" tone="accent">
          {title}
        </Text>
        <Text variant="caption">{subtitle}</Text>
      </View>
    </View>
  )
}
