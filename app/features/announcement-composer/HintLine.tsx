/*
 * Sets a muted caption beside a small icon, which is `infoIcon` unless the caller passes another
 * shape. It holds no state and takes no taps: the text comes ready from the caller.
 */
import {View} from 'react-native'
import {Icon, type IconShape} from '#/components/Icon'
import {Text} from '#/components/Text'
import {infoIcon} from '#/icons/infoIcon'
import {useColors} from '#/shell/theme/useColors'

/** Explains the card in which it stands. */
export function HintLine({icon = infoIcon, text}: {icon?: IconShape; text: string}) {
  const colors = useColors()
  return (
    <View style={{flexDirection: 'row', alignItems: 'center', gap: 8, paddingHorizontal: 4}}>
      <Icon icon={icon} size={16} color={colors.asText(colors.mutedText)} />
      <Text variant="caption" tone="muted" grow>
        {text}
      </Text>
    </View>
  )
}
