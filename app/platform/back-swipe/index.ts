import {useRef, useState} from 'react'
import {Dimensions, type GestureResponderHandlers, PanResponder, Platform} from 'react-native'
import type {UseBackSwipe} from '#/platform/back-swipe/useBackSwipe'

/** In points: a swipe that begins so near the screen's side turns back the page, and does not move the view there. */
const edge = 20
/** In points: a shorter move may still become a scroll or a tap. */
const shortestMove = 10
/** In points: a shorter way back was a slip. */
const shortestSwipe = 60

/** An iPhone has no back button, and Android tells of its own swipe as if it had one. */
export const useBackSwipe: UseBackSwipe = (direction, goBack) => {
  const latest = useRef({direction, goBack})
  latest.current = {direction, goBack}
  const [handlers] = useState(() => (Platform.OS === 'ios' ? followSwipe(latest) : undefined))
  return handlers
}

function followSwipe(latest: {current: {direction: 'rtl' | 'ltr'; goBack: () => void}}) {
  const inwards = (way: number) => (latest.current.direction === 'rtl' ? -way : way)
  const fromSide = (x: number) =>
    latest.current.direction === 'rtl' ? Dimensions.get('window').width - x : x
  const {panHandlers} = PanResponder.create({
    onMoveShouldSetPanResponderCapture: (_, {moveX, dx, dy, numberActiveTouches}) =>
      numberActiveTouches === 1 &&
      fromSide(moveX - dx) < edge &&
      inwards(dx) > Math.max(shortestMove, 2 * Math.abs(dy)),
    // A list that moves a little under the finger does not end the swipe.
    onPanResponderTerminationRequest: () => false,
    onPanResponderRelease: (_, {dx}) => {
      if (inwards(dx) > shortestSwipe) latest.current.goBack()
    },
  })
  return panHandlers satisfies GestureResponderHandlers
}
