import {useEffect, useState} from 'react'
import {type GestureResponderEvent, StyleSheet, useWindowDimensions, View, type ViewStyle} from 'react-native'
import {FloatingCubit} from '#/components/floating/FloatingCubit'
import {service} from '#/shell/service'
import {useTexts} from '#/shell/texts/useTexts'

/** The milliseconds within which a second tap belongs to the first. */
export const doubleTap = 300

/** In a browser, a field under it keeps the focus and no text is marked. */
const ignore = {onMouseDown: (event: Event) => event.preventDefault()}

/** Where the screen was last tapped. */
let lastTap = {x: 0, y: 0}
export function noteTap({nativeEvent}: GestureResponderEvent): void {
  // A key that presses a menu's entry comes without an event, and has no place.
  if (nativeEvent?.pageX !== undefined) lastTap = {x: nativeEvent.pageX, y: nativeEvent.pageY}
}

/** Call it when other content comes under the finger that has just tapped. */
export const shieldTap = () => service(FloatingCubit).noteTurn()

/**
 * Lies over content that has just come under the finger, so that the second tap of a double tap presses nothing. Where
 * content is replaced, it comes last in the view around that, with a `key` that changes with the content. `isSmall`, in
 * a view as large as the screen, covers only the place of the first tap, so that the rest answers at once.
 */
export function TapShield({isSmall = false}: {isSmall?: boolean}) {
  const {direction} = useTexts()
  const {width} = useWindowDimensions()
  const [place] = useState(() => {
    if (!isSmall) return StyleSheet.absoluteFill
    return around(direction === 'rtl' ? width - lastTap.x : lastTap.x, lastTap.y)
  })
  const [isUp, setIsUp] = useState(true)
  useEffect(() => {
    const timer = setTimeout(() => setIsUp(false), doubleTap)
    return () => clearTimeout(timer)
  }, [])
  useEffect(() => {
    if (!isSmall) shieldTap()
  }, [isSmall])
  return isUp ? <View style={place} {...ignore} /> : null
}

const reach = 24

const around = (start: number, top: number): ViewStyle => ({
  position: 'absolute',
  start: start - reach,
  top: top - reach,
  width: 2 * reach,
  height: 2 * reach,
})
