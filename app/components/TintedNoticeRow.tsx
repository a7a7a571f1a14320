import {View} from 'react-native'
import {Icon, type IconShape} from '#/components/Icon'
import {Text} from '#/components/Text'
import {withOpacity} from '#/shell/theme/contrast'
import {corners, space, tinted} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'

interface TintedNoticeRowProps {
  icon: IconShape
  text: string
  /** Its colour tells what kind of notice it is. */
  color: string
}

/** A remark on the view above, on a tint of its colour. */
export function TintedNoticeRow({icon, text, color}: TintedNoticeRowProps) {
  const colors = useColors()
  const content = colors.asText(color)
  return (
    <View
      role="status"
      style={{
        flexDirection: 'row',
        alignItems: 'center',
        gap: space.small,
        padding: space.medium,
        borderRadius: corners.medium,
        backgroundColor: withOpacity(color, tinted),
      }}
    >
      <Icon icon={icon} size={18} color={content} />
      <Text variant="label" weight="regular" color={content} grow>
        {text}
      </Text>
    </View>
  )
}
