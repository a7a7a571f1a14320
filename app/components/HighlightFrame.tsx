import type {ReactNode} from 'react'
import {StyleSheet, View} from 'react-native'
import {corners} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'

/** Points out the cards on which something has to be looked at again. What one is doing there goes on. */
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
