import {useContext, useEffect, useRef, useState} from 'react'
import {PanResponder, View} from 'react-native'
import {type DragArea, DragAreaAround} from '#/platform/drag-area/DragArea'
import type {DragHandleProps} from '#/platform/drag-handle/DragHandleProps'

/** A shorter way is a tap by a hand that is not quite still. */
const shortestDrag = 4

export function DragHandle({label, children, ...actions}: DragHandleProps) {
  const area = useContext(DragAreaAround)
  const latest = useRef({...actions, area})
  latest.current = {...actions, area}
  const [{panHandlers, stop}] = useState(() => followFinger(latest))
  useEffect(() => stop, [])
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

type Latest = Pick<DragHandleProps, 'onDrag' | 'onDrop' | 'onPress'> & {readonly area: DragArea | undefined}

function followFinger(latest: {current: Latest}) {
  let isDragging = false
  let pulled = 0
  let scrolled = 0
  let scrolling: ReturnType<DragArea['follow']> | undefined
  const begin = () => {
    isDragging = true
    scrolled = 0
    scrolling = latest.current.area?.follow(distance => {
      scrolled = distance
      latest.current.onDrag(pulled + scrolled)
    })
  }
  const stop = () => scrolling?.end()
  const end = (distance: number | undefined) => {
    stop()
    if (isDragging) latest.current.onDrop(distance === undefined ? undefined : distance + scrolled)
    else if (distance !== undefined) latest.current.onPress()
    isDragging = false
  }
  const {panHandlers} = PanResponder.create({
    // From the first touch on, so that the page does not begin to scroll instead.
    onStartShouldSetPanResponder: () => true,
    onPanResponderTerminationRequest: () => false,
    onPanResponderMove: (_, {dy, moveY}) => {
      pulled = dy
      if (!isDragging && Math.abs(dy) >= shortestDrag) begin()
      if (!isDragging) return
      scrolling?.moveTo(moveY)
      latest.current.onDrag(pulled + scrolled)
    },
    onPanResponderRelease: (_, {dy}) => end(dy),
    onPanResponderTerminate: () => end(undefined),
  })
  return {panHandlers, stop}
}
