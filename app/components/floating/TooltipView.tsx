import {useState} from 'react'
import {useWindowDimensions, View} from 'react-native'
import type {Tooltip} from '#/components/floating/TooltipCubit'
import {Text} from '#/components/Text'
import {useTexts} from '#/shell/texts/useTexts'
import {corners, space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'

const widest = 240
const edge = 8
const gap = 6

/** Above the button, where a finger does not hide it; below it at the head of the screen. */
export function TooltipView({tip: {text, x, y, width, height}}: {tip: Tooltip}) {
  const {direction} = useTexts()
  const colors = useColors()
  const screen = useWindowDimensions()
  const middle = direction === 'rtl' ? screen.width - x - width / 2 : x + width / 2
  const [ownWidth, setOwnWidth] = useState(0)
  const last = screen.width - edge - ownWidth
  return (
    <View
      aria-hidden
      onLayout={({nativeEvent}) => setOwnWidth(nativeEvent.layout.width)}
      style={[
        {position: 'absolute', maxWidth: widest, pointerEvents: 'none'},
        // Over the middle of the button, unless it would stick out there.
        ownWidth ? {start: Math.max(edge, Math.min(middle - ownWidth / 2, last))} : {start: edge, opacity: 0},
        y > 72 ? {bottom: screen.height - y + gap} : {top: y + height + gap},
      ]}
    >
      <View
        style={{
          paddingHorizontal: space.medium,
          paddingVertical: space.tight,
          borderRadius: corners.small,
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
