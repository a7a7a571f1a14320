import type {ReactNode} from 'react'
import {type StyleProp, View, type ViewStyle} from 'react-native'
import {useFittingSize} from '#/components/FittingText'
import type {IconShape} from '#/components/Icon'
import {SurfaceCard} from '#/components/SurfaceCard'
import {useTextScale} from '#/components/screenSize'
import {Text} from '#/components/Text'
import {TilePicture} from '#/components/TilePicture'
import {space} from '#/shell/theme/measures'

/** Between a tile's edge and its name. */
const inset = 2

interface DoorTileProps {
  icon: IconShape
  color: string
  name: string
  /** The names of all tiles that stand together: they are written in one size. */
  names: readonly string[]
  width: number
  onPress: () => void
  style: StyleProp<ViewStyle>
  /** How many things wait on that page. */
  children?: ReactNode
}

/** A way to a page, with its picture. Each name has room for two lines, so that most rows are of one height. */
export function DoorTile({icon, color, name, names, width, onPress, style, children}: DoorTileProps) {
  const size = useFittingSize(names, width - 2 * (inset + 1), 13)
  return (
    <SurfaceCard radius={20} padding={0} onPress={onPress} style={style}>
      <View
        style={{
          alignItems: 'center',
          gap: space.tight,
          paddingHorizontal: inset,
          paddingTop: space.medium,
          paddingBottom: space.small,
        }}
      >
        <TilePicture icon={icon} color={color} />
        <View style={{minHeight: 2 * Math.round(1.5 * size) * useTextScale(), justifyContent: 'center'}}>
          <Text size={size} weight="medium" align="center" numberOfLines={3}>
            {name}
          </Text>
        </View>
        {children}
      </View>
    </SurfaceCard>
  )
}
