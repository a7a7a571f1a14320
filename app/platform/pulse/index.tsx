import {type ReactNode, useEffect, useState} from 'react'
import {Animated, Easing, type ViewStyle} from 'react-native'

/** Fades its content in and out for as long as it is there. */
export function Pulse({style, children}: {style: ViewStyle; children?: ReactNode}) {
  const [opacity] = useState(() => new Animated.Value(0))
  useEffect(() => {
    const half = {duration: 1500, easing: Easing.inOut(Easing.ease), useNativeDriver: true}
    const pulse = Animated.loop(
      Animated.sequence([
        Animated.timing(opacity, {toValue: 1, ...half}),
        Animated.timing(opacity, {toValue: 0, ...half}),
      ]),
    )
    pulse.start()
    return () => pulse.stop()
  }, [opacity])
  return <Animated.View style={[style, {opacity}]}>{children}</Animated.View>
}
