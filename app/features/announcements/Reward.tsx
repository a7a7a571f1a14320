import {View} from 'react-native'
import {Icon} from '#/components/Icon'
import {Text} from '#/components/Text'
import {giftIcon} from '#/icons/giftIcon'
import {beside} from '#/shell/theme/layouts'
import {useColors} from '#/shell/theme/useColors'

/** The reward of a challenge; nothing without one. */
export function Reward({text}: {text: string | null | undefined}) {
  const colors = useColors()
  if (!text) return null
  return (
    <View style={[beside.small, {flexShrink: 1}]}>
      <Icon icon={giftIcon} size={18} color={colors.asText(colors.amber)} />
      <Text variant="label" tone="muted" grow>
        {text}
      </Text>
    </View>
  )
}
