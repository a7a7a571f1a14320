import {useEffect, useState} from 'react'
import {StyleSheet, View} from 'react-native'

const doubleTap = 300

/** In a browser, a field inside keeps the focus and no text is marked. */
const ignore = {onMouseDown: (event: Event) => event.preventDefault()}

/**
 * Stands before what has just come under the finger: the second tap of a double tap is not meant for it. Where
 * content is replaced, it comes last in the view around that, with a `key` that changes with the content.
 */
export function TapShield() {
  const [isUp, setIsUp] = useState(true)
  useEffect(() => {
    const timer = setTimeout(() => setIsUp(false), doubleTap)
    return () => clearTimeout(timer)
  }, [])
  return isUp ? <View style={StyleSheet.absoluteFill} {...ignore} /> : null
}
