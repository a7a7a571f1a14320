/*
 * Draws a pressable row, an icon beside a title and a muted subtitle, and hands each press to its
 * caller.
 */
import {View} from 'react-native'
import type {IconShape} from '#/components/Icon'
import {IconTile} from '#/components/IconTile'
import {Pressable} from '#/components/Pressable'
import {Text} from '#/components/Text'
import {beside} from '#/shell/theme/layouts'
import {corners, space} from '#/shell/theme/measures'

interface PickSourceTileProps {
  icon: IconShape
  title: string
  subtitle: string
  onPress: () => void
}

/** A place to take files from, such as the gallery. */
export function PickSourceTile({icon, title, subtitle, onPress}: PickSourceTileProps) {
  // Views do not shrink by default in React Native; flexShrink lets a long title or subtitle wrap
  // inside the row instead of running past its edge.
  return (
    <Pressable onPress={onPress} style={[beside.large, {padding: space.medium, borderRadius: corners.large}]}>
      <IconTile icon={icon} size={48} />
      <View style={{flexShrink: 1}}>
        <Text weight="medium">{title}</Text>
        <Text variant="label" tone="muted" weight="regular">
          {subtitle}
        </Text>
      </View>
    </Pressable>
  )
}
