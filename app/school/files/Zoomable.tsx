import {type ReactNode, useState} from 'react'
import {Animated, PanResponder} from 'react-native'
import {useHoldPage} from '#/platform/pager'
import type {HoldPage} from '#/platform/pager/PagerProps'

interface Zoom {
  readonly scale: number
  readonly x: number
  readonly y: number
}

const none: Zoom = {scale: 1, x: 0, y: 0}

interface Touch {
  readonly pageX: number
  readonly pageY: number
}

const distance = ([a, b]: readonly Touch[]) => Math.hypot(a!.pageX - b!.pageX, a!.pageY - b!.pageY)

interface ZoomableProps {
  most: number
  /** Draws the photo, which may be seen so many times as large now. */
  children: (enlarged: number) => ReactNode
}

/** Two fingers enlarge the photo inside, and one finger then moves it. */
export function Zoomable({most, children}: ZoomableProps) {
  const holdPage = useHoldPage()
  const [isZoomed, setIsZoomed] = useState(false)
  const [{responder, scale, place}] = useState(() => createZoom(most, setIsZoomed, holdPage))
  return (
    <Animated.View
      {...responder.panHandlers}
      style={[
        {flex: 1, transform: [{translateX: place.x}, {translateY: place.y}, {scale}]},
        // Keeps a browser from enlarging the whole page, and from turning to the next one meanwhile.
        {touchAction: isZoomed ? 'none' : 'pan-x'} as object,
      ]}
    >
      {children(isZoomed ? most : 1)}
    </Animated.View>
  )
}

function createZoom(most: number, onZoomed: (isZoomed: boolean) => void, holdPage: HoldPage) {
  const scale = new Animated.Value(1)
  const place = new Animated.ValueXY()
  let now = none
  let before = none
  let span: number | undefined

  const show = (next: Zoom) => {
    now = next
    scale.setValue(next.scale)
    place.setValue({x: next.x, y: next.y})
  }
  const takes = (touches: readonly unknown[]) => touches.length === 2 || now.scale > 1
  const end = () => {
    if (now.scale === 1) show(none)
    holdPage(now.scale > 1)
    onZoomed(now.scale > 1)
  }
  const responder = PanResponder.create({
    onStartShouldSetPanResponder: ({nativeEvent}) => takes(nativeEvent.touches),
    onMoveShouldSetPanResponder: ({nativeEvent}) => takes(nativeEvent.touches),
    onPanResponderGrant() {
      holdPage(true)
      before = now
      span = undefined
    },
    onPanResponderMove({nativeEvent: {touches}}, {dx, dy}) {
      if (touches.length === 2) {
        span ??= distance(touches) / now.scale
        show({...now, scale: Math.min(Math.max(distance(touches) / span, 1), most)})
      } else if (span === undefined) {
        show({...now, x: before.x + dx, y: before.y + dy})
      }
    },
    onPanResponderRelease: end,
    onPanResponderTerminate: end,
  })
  return {responder, scale, place}
}
