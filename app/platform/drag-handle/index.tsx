import {useRef, useState} from 'react'
import {PanResponder, View} from 'react-native'
import type {DragHandleProps} from '#/platform/drag-handle/DragHandleProps'

/** A shorter way is a tap by a hand that is not quite still. */
const shortestDrag = 4

export function DragHandle({label, children, ...actions}: DragHandleProps) {
  const latest = useRef(actions)
  latest.current = actions
  const [{panHandlers}] = useState(() => followFinger(latest))
  return (
    <View
      accessible
      role="button"
      aria-label={label}
      accessibilityActions={[{name: 'activate'}]}
      onAccessibilityAction={() => actions.onPress()}
      {...panHandlers}
    >
      {children}
    </View>
  )
}

function followFinger(latest: {current: Pick<DragHandleProps, 'onDrag' | 'onDrop' | 'onPress'>}) {
  let isDragging = false
  const end = (distance: number | undefined) => {
    if (isDragging) latest.current.onDrop(distance)
    else if (distance !== undefined) latest.current.onPress()
    isDragging = false
  }
  return PanResponder.create({
    // From the first touch on, so that the page does not begin to scroll instead.
    onStartShouldSetPanResponder: () => true,
    onPanResponderTerminationRequest: () => false,
    onPanResponderMove: (_, {dy}) => {
      isDragging ||= Math.abs(dy) >= shortestDrag
      if (isDragging) latest.current.onDrag(dy)
    },
    onPanResponderRelease: (_, {dy}) => end(dy),
    onPanResponderTerminate: () => end(undefined),
  })
}
