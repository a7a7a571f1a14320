/*
 * Draws a stop's number in a rounded badge, either on the full colour or on a faint tint of it,
 * with a text colour to suit each ground.
 */
import {View} from 'react-native'
import {Text} from '#/components/Text'
import {withOpacity} from '#/shell/theme/contrast'
import {corners, space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'

interface StopNumberBadgeProps {
  number: number | undefined
  color: string
  /** Like its dot on the map. */
  isFilled?: boolean
}

/** The number of a stop in its order. */
export function StopNumberBadge({number, color, isFilled = false}: StopNumberBadgeProps) {
  const colors = useColors()
  // Only the least width is fixed, so a longer number widens the badge instead of being cut. A
  // missing number shows a dash, while 0 is shown as a number.
  return (
    <View
      style={{
        minWidth: 32,
        height: 32,
        paddingHorizontal: space.tiny,
        alignItems: 'center',
        justifyContent: 'center',
        borderRadius: corners.large,
        backgroundColor: isFilled ? color : withOpacity(color, 0.16),
      }}
    >
      <Text weight="bold" color={isFilled ? colors.onFill : colors.asText(color)}>
        {number ?? '–'}
      </Text>
    </View>
  )
}
