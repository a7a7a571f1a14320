import {View} from 'react-native'
import {Icon, type IconShape} from '#/components/Icon'
import {withOpacity} from '#/shell/theme/contrast'
import {useColors} from '#/shell/theme/useColors'

export type TileColor = 'brand' | 'indigo' | 'warmAccent' | 'success'

/** The picture of a tile: an icon of two shades on a soft ground of its colour. */
export function TilePicture({icon, color, size = 48}: {icon: IconShape; color: string; size?: number}) {
  const colors = useColors()
  return (
    <View
      style={{
        width: size,
        height: size,
        alignItems: 'center',
        justifyContent: 'center',
        borderRadius: size * 0.3,
        backgroundColor: withOpacity(color, colors.brightness === 'dark' ? 0.18 : 0.12),
      }}
    >
      <Icon icon={icon} size={size * 0.58} color={colors.asText(color)} look="tile" />
    </View>
  )
}
