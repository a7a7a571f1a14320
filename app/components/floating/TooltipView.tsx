import {useWindowDimensions, View, type ViewStyle} from 'react-native'
import type {Tooltip} from '#/components/floating/TooltipCubit'
import {Text} from '#/components/Text'
import {useTexts} from '#/shell/texts/useTexts'
import {useColors} from '#/shell/theme/useColors'

const room = 240
const edge = 8
const gap = 6

/** Above the button, where a finger does not hide it; under it at the head of the screen. */
export function TooltipView({tip: {text, x, y, width, height}}: {tip: Tooltip}) {
  const {direction} = useTexts()
  const colors = useColors()
  const screen = useWindowDimensions()
  const middle = direction === 'rtl' ? screen.width - x - width / 2 : x + width / 2
  const place: ViewStyle =
    middle < room / 2
      ? {start: edge, alignItems: 'flex-start'}
      : middle > screen.width - room / 2
        ? {end: edge, alignItems: 'flex-end'}
        : {start: middle - room / 2, alignItems: 'center'}
  return (
    <View
      aria-hidden
      style={[
        {position: 'absolute', width: room, pointerEvents: 'none'},
        place,
        y > 72 ? {bottom: screen.height - y + gap} : {top: y + height + gap},
      ]}
    >
      <View
        style={{
          paddingHorizontal: 12,
          paddingVertical: 6,
          borderRadius: 8,
          backgroundColor: colors.asFill(colors.mutedText),
        }}
      >
        <Text variant="caption" tone="onFill">
          {text}
        </Text>
      </View>
    </View>
  )
}
