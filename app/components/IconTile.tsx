import {View} from 'react-native'
import {Icon, type IconShape} from '#/components/Icon'
import {withOpacity} from '#/shell/theme/contrast'
import {corners, tinted} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'

/** An icon on a square of its own colour. */
export function IconTile({icon, color, size = 44}: {icon: IconShape; color?: string; size?: number}) {
  const colors = useColors()
  const own = color ?? colors.brand
  return (
    <View
      style={{
        width: size,
        height: size,
        alignItems: 'center',
        justifyContent: 'center',
        borderRadius: corners.medium,
        backgroundColor: withOpacity(own, tinted),
      }}
    >
      <Icon icon={icon} size={size / 2} color={colors.asText(own)} />
    </View>
  )
}
