import {View} from 'react-native'
import {Icon, type IconShape} from '#/components/Icon'
import {Text} from '#/components/Text'
import {columns} from '#/shell/theme/layouts'
import {useColors} from '#/shell/theme/useColors'

interface DeletePreviewInfoRowProps {
  icon: IconShape
  text: string
  /** Whether it is bad news, good news, or neither. */
  tone?: 'error' | 'success' | 'text'
}

/** One thing to know about the deletion, in a sentence. */
export function DeletePreviewInfoRow({icon, text, tone = 'text'}: DeletePreviewInfoRowProps) {
  const colors = useColors()
  return (
    <View style={columns.small}>
      <Icon icon={icon} size={20} color={colors.asText(colors[tone])} />
      <Text weight="medium" tone={tone} grow>
        {text}
      </Text>
    </View>
  )
}
