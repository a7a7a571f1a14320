import type {ReactNode} from 'react'
import {StyleSheet, View} from 'react-native'
import {corners} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'

/** Frames a card that needs to be looked at again. Its fields keep their focus and text. */
export function HighlightFrame({isHighlighted, children}: {isHighlighted: boolean; children: ReactNode}) {
  const colors = useColors()
  return (
    <View>
      {children}
      {isHighlighted ? (
        <View
          style={[
            StyleSheet.absoluteFill,
            {
              borderWidth: 1.5,
              borderRadius: corners.large,
              borderColor: colors.asText(colors.error),
              pointerEvents: 'none',
            },
          ]}
        />
      ) : null}
    </View>
  )
}
