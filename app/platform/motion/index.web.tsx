import {useEffect, useState} from 'react'
import {View, type ViewStyle} from 'react-native'
import {comesFromOutside, type MotionProps} from '#/platform/motion/MotionProps'
import {useLatest} from '#/state/useLatest'

const places = {
  above: 'translateY(-120%)',
  below: 'translateY(100%)',
  left: 'translateX(-100%)',
  right: 'translateX(100%)',
  near: 'translateY(16px)',
  still: 'none',
}

/** For people who want no motion, everything is in its new place at once. */
const wantsStillness = () => matchMedia('(prefers-reduced-motion: reduce)').matches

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
  const [isThere, setIsThere] = useState(shown && enter + delay === 0)
  const gone = useLatest(onGone)
  useEffect(() => {
    // The first frame is drawn at the starting place, so that the browser has something to move from.
    const frame = requestAnimationFrame(() => requestAnimationFrame(() => setIsThere(shown)))
    const end = shown ? undefined : setTimeout(() => gone.current?.(), wantsStillness() ? 0 : leave)
    return () => {
      cancelAnimationFrame(frame)
      clearTimeout(end)
    }
  }, [shown, leave])
  const movement = {
    opacity: isThere || comesFromOutside(from) ? 1 : 0,
    transform: isThere ? 'none' : places[from],
    transitionProperty: 'opacity, transform',
    transitionDuration: `${shown ? enter : leave}ms`,
    transitionDelay: `${shown ? delay : 0}ms`,
    transitionTimingFunction: 'cubic-bezier(0.215, 0.61, 0.355, 1)',
  } as unknown as ViewStyle
  return <View style={[style, movement]}>{children}</View>
}
