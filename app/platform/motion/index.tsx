import {useEffect, useState} from 'react'
import {Animated, Easing, useWindowDimensions} from 'react-native'
import {comesFromOutside, type MotionProps} from '#/platform/motion/MotionProps'
import {useLatest} from '#/state/useLatest'

export function Motion({
  shown,
  from = 'still',
  enter,
  leave,
  delay = 0,
  onGone,
  style,
  children,
}: MotionProps) {
  const [place] = useState(() => new Animated.Value(shown && enter + delay === 0 ? 1 : 0))
  const gone = useLatest(onGone)
  const {width, height} = useWindowDimensions()
  useEffect(() => {
    const motion = Animated.timing(place, {
      toValue: shown ? 1 : 0,
      duration: shown ? enter : leave,
      delay: shown ? delay : 0,
      easing: Easing.out(Easing.cubic),
      useNativeDriver: true,
    })
    motion.start(({finished}) => finished && !shown && gone.current?.())
    return () => motion.stop()
  }, [shown, place, enter, leave, delay])
  const distance = {above: -height / 6, below: height, left: -width, right: width, near: 16, still: 0}[from]
  const way = place.interpolate({inputRange: [0, 1], outputRange: [distance, 0]})
  const isSideways = from === 'left' || from === 'right'
  const transform = isSideways ? [{translateX: way}] : [{translateY: way}]
  return (
    <Animated.View style={[style, {opacity: comesFromOutside(from) ? 1 : place, transform}]}>
      {children}
    </Animated.View>
  )
}
