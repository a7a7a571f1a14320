import {View} from 'react-native'
import {percentText} from '#/components/format/percentText'
import {Text} from '#/components/Text'
import type {AppPalette} from '#/shell/theme/AppPalette'
import {withOpacity} from '#/shell/theme/contrast'
import {corners, space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'

/** An average, in a colour from bad to good. */
export function GpaBadge({value, isLarge = false}: {value: number | null; isLarge?: boolean}) {
  const colors = useColors()
  const color = gpaColor(value, colors)
  return (
    <View
      style={{
        alignSelf: 'flex-start',
        paddingHorizontal: space.small,
        paddingVertical: isLarge ? space.small : space.tiny,
        borderRadius: corners.round,
        backgroundColor: withOpacity(color, 0.12),
      }}
    >
      <Text size={isLarge ? 18 : 12} weight="bold" color={colors.asText(color)} numberOfLines={1} isRoomFixed>
        {percentText(value)}
      </Text>
    </View>
  )
}

function gpaColor(value: number | null, colors: AppPalette): string {
  if (value === null) return '#9E9E9E'
  if (value >= 85) return colors.success
  if (value >= 70) return '#2563EB'
  return value >= 50 ? colors.amber : colors.error
}
