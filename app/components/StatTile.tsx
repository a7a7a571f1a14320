import {View} from 'react-native'
import type {IconShape} from '#/components/Icon'
import {IconTile} from '#/components/IconTile'
import {SurfaceCard} from '#/components/SurfaceCard'
import {useIsTextLarge, useScreenSize} from '#/components/screenSize'
import {Text} from '#/components/Text'
import {space} from '#/shell/theme/measures'

interface StatTileProps {
  value: string
  label: string
  icon: IconShape
  color?: string
}

/** One figure of a summary; several stand in a row and share its width. */
export function StatTile({value, label, icon, color}: StatTileProps) {
  const isPhone = useScreenSize() === 'phone'
  const isLarge = useIsTextLarge()
  return (
    <SurfaceCard
      {...(isLarge && {padding: space.tiny})}
      style={{flex: 1, justifyContent: 'space-between', gap: space.medium}}
    >
      <IconTile icon={icon} size={isPhone ? 36 : 48} {...(color ? {color} : {})} />
      <View>
        <Text variant="caption" tone="muted" numberOfLines={2}>
          {label}
        </Text>
        <Text variant={isPhone ? 'title' : 'headline'}>{value}</Text>
      </View>
    </SurfaceCard>
  )
}
