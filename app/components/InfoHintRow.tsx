import {View} from 'react-native'
import {Icon, type IconShape} from '#/components/Icon'
import {Text} from '#/components/Text'
import {infoIcon} from '#/icons/infoIcon'
import {withOpacity} from '#/shell/theme/contrast'
import {corners, space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'

/** Explains what a setting does or where another one is. */
export function InfoHintRow({icon = infoIcon, text}: {icon?: IconShape; text: string}) {
  const colors = useColors()
  return (
    <View
      style={{
        flexDirection: 'row',
        gap: space.small,
        padding: space.medium,
        borderRadius: corners.medium,
        backgroundColor: withOpacity(colors.mutedSurface, 0.5),
      }}
    >
      <Icon icon={icon} size={18} color={colors.asText(colors.mutedText)} />
      <Text variant="caption" tone="muted" grow>
        {text}
      </Text>
    </View>
  )
}
