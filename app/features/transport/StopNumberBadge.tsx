/*
 * Draws a stop's number in bold on a faint shade of the given colour, or a dash when it is
 * undefined; the badge is a circle for short numbers and widens for longer ones.
 */
import {View} from 'react-native'
import {Text} from '#/components/Text'
import {withOpacity} from '#/shell/theme/contrast'
import {useColors} from '#/shell/theme/useColors'

/** The how-manieth stop it is. */
export function StopNumberBadge({number, color}: {number: number | undefined; color: string}) {
  const colors = useColors()
  return (
    <View
      style={{
        minWidth: 32,
        height: 32,
        paddingHorizontal: 4,
        alignItems: 'center',
        justifyContent: 'center',
        borderRadius: 16,
        backgroundColor: withOpacity(color, 0.16),
      }}
    >
      <Text weight="bold" color={colors.asText(color)}>
        {number ?? '–'}
      </Text>
    </View>
  )
}
