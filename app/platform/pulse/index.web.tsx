import type {ReactNode} from 'react'
import {StyleSheet, View, type ViewStyle} from 'react-native'

// The browser moves opacity without the program's help, so a page full of these costs nothing.
const styles = StyleSheet.create({
  pulse: {
    animationKeyframes: {from: {opacity: 0}, to: {opacity: 1}},
    animationDuration: '1500ms',
    animationTimingFunction: 'ease-in-out',
    animationIterationCount: 'infinite',
    animationDirection: 'alternate',
  } as object,
})

export function Pulse({style, children}: {style: ViewStyle; children?: ReactNode}) {
  return <View style={[styles.pulse, style]}>{children}</View>
}
