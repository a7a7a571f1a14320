import {View} from 'react-native'
import {Icon, type IconShape} from '#/components/Icon'
import {Text} from '#/components/Text'
import {infoIcon} from '#/icons/infoIcon'
import {beside} from '#/shell/theme/layouts'
import {useColors} from '#/shell/theme/useColors'

interface IconLineProps {
  icon?: IconShape
  text: string
  variant?: 'caption' | 'label'
  tone?: 'muted' | 'text'
}

/** A hint or a fact in small print, behind its icon. */
export function IconLine({icon = infoIcon, text, variant = 'caption', tone = 'muted'}: IconLineProps) {
  const colors = useColors()
  return (
    <View style={beside.small}>
      <Icon icon={icon} size={16} color={colors.asText(colors.mutedText)} />
      <Text variant={variant} weight="regular" tone={tone} grow>
        {text}
      </Text>
    </View>
  )
}
