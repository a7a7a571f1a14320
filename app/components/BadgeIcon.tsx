import {View} from 'react-native'
import {isolatedText} from '#/components/format/isolatedText'
import {Icon, type IconProps} from '#/components/Icon'
import {useTextScale} from '#/components/screenSize'
import {Text} from '#/components/Text'
import {corners, space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'

/** A button's name for screen readers, with the number of new things behind it. */
export const nameWithCount = (name: string, count: number): string =>
  count > 0 ? `${name} (${count})` : name

/** An icon, and at its corner the number of new things. */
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

/** The number of new things; nothing for 0. */
export function CountBadge({count = 0}: {count?: number | undefined}) {
  const colors = useColors()
  // A larger number would hide its icon.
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
