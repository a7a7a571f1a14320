import {useWindowDimensions, View} from 'react-native'
import {SurfaceCard} from '#/components/SurfaceCard'
import {Text} from '#/components/Text'
import {TilePicture} from '#/components/TilePicture'
import {tileGap, useTileWidth} from '#/features/home/homeLayout'
import type {ServiceTile, TileColor} from '#/features/home/ServiceTile'
import {Router} from '#/shell/router/Router'
import {service} from '#/shell/service'
import {useTexts} from '#/shell/texts/useTexts'
import {useColors} from '#/shell/theme/useColors'
import {usePage} from '#/state/useHolder'

/** Tiles in rows of three, or of six where there is room. */
export function ServiceGrid({tiles, color}: {tiles: readonly ServiceTile[]; color: TileColor}) {
  const tileWidth = useTileWidth(width => (width >= 600 ? 6 : 3))
  return (
    <View style={{flexDirection: 'row', flexWrap: 'wrap', gap: tileGap}}>
      {tiles.map(tile => (
        <ServiceGridTile key={tile[1]} tile={tile} color={color} width={tileWidth} />
      ))}
    </View>
  )
}

function ServiceGridTile({tile, color, width}: {tile: ServiceTile; color: TileColor; width: number}) {
  const {t} = useTexts()
  const colors = useColors()
  const page = usePage()
  const {fontScale} = useWindowDimensions()
  const [, label, icon, opens, ownColor] = tile
  const open = () => (typeof opens === 'string' ? service(Router).push(opens) : opens(page))
  return (
    <SurfaceCard radius={20} padding={0} label={t(label)} onPress={open} style={{width}}>
      <View style={{alignItems: 'center', gap: 6, paddingHorizontal: 6, paddingTop: 14, paddingBottom: 8}}>
        <TilePicture icon={icon} color={colors[ownColor ?? color]} />
        {/* Room for two lines whatever the label, so that a row's tiles are of one height. */}
        <View style={{height: 40 * fontScale, justifyContent: 'center'}}>
          <Text variant="caption" weight="medium" align="center" numberOfLines={2}>
            {t(label)}
          </Text>
        </View>
      </View>
    </SurfaceCard>
  )
}
