import {View} from 'react-native'
import {isolatedText} from '#/components/format/isolatedText'
import {Icon, type IconProps} from '#/components/Icon'
import {useTextScale} from '#/components/screenSize'
import {Text} from '#/components/Text'
import {corners, space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'

/** For screen readers: a name, and behind it the number of what is new there. */
export const nameWithCount = (name: string, count: number): string =>
  count > 0 ? `${name} (${count})` : name

/** An icon, and at its corner the number of what is new. */
export function BadgeIcon({count, ...icon}: IconProps & {count: number}) {
  return (
    // In a column, phones would break the number where the icon ends.
    <View style={{flexDirection: 'row'}}>
      <Icon {...icon} />
      {/* Covers a corner of the icon, and ends near it: many stand at the window's edge. */}
      <View style={{position: 'absolute', bottom: (icon.size ?? 24) - 9, end: -11}}>
        <CountBadge count={count} />
      </View>
    </View>
  )
}

/** The number of what is new; nothing for 0. */
export function CountBadge({count = 0}: {count?: number | undefined}) {
  const colors = useColors()
  // A larger one would hide what it stands on.
  const textScale = useTextScale()
  if (count < 1) return null
  return (
    <View
      aria-hidden
      style={{
        minWidth: 18,
        minHeight: 18,
        alignItems: 'center',
        justifyContent: 'center',
        paddingHorizontal: space.tiny,
        borderRadius: corners.round,
        backgroundColor: colors.asFill(colors.solidError),
      }}
    >
      <Text size={(11 * Math.min(textScale, 1.15)) / textScale} weight="bold" tone="onFill">
        {count < 100 ? count : isolatedText('99+')}
      </Text>
    </View>
  )
}
