import {View} from 'react-native'
import {DoorTile} from '#/components/DoorTile'
import type {TileColor} from '#/components/TilePicture'
import {tileGap, useTileWidth} from '#/features/home/homeLayout'
import type {ServiceTile} from '#/features/home/ServiceTile'
import {Router} from '#/shell/router/Router'
import {service} from '#/shell/service'
import {useTexts} from '#/shell/texts/useTexts'
import {useColors} from '#/shell/theme/useColors'
import {usePage} from '#/state/useHolder'

/** Tiles in rows of three, or of six where there is room. */
export function ServiceGrid({tiles, color}: {tiles: readonly ServiceTile[]; color: TileColor}) {
  const {t} = useTexts()
  const tileWidth = useTileWidth(width => (width >= 600 ? 6 : 3))
  const labels = tiles.map(([, label]) => t(label))
  return (
    <View style={{flexDirection: 'row', flexWrap: 'wrap', gap: tileGap}}>
      {tiles.map(tile => (
        <ServiceGridTile key={tile[1]} tile={tile} color={color} width={tileWidth} labels={labels} />
      ))}
    </View>
  )
}

interface ServiceGridTileProps {
  tile: ServiceTile
  color: TileColor
  width: number
  /** The labels of all tiles beside it. */
  labels: readonly string[]
}

function ServiceGridTile({tile, color, width, labels}: ServiceGridTileProps) {
  const {t} = useTexts()
  const colors = useColors()
  const page = usePage()
  const [, label, icon, opens, ownColor] = tile
  const open = () => (typeof opens === 'string' ? service(Router).push(opens) : opens(page))
  return (
    <DoorTile
      icon={icon}
      color={colors[ownColor ?? color]}
      name={t(label)}
      names={labels}
      width={width}
      onPress={open}
      style={{width}}
    />
  )
}
