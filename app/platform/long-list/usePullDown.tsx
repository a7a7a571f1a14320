import {type ReactNode, type RefObject, useEffect, useRef, useState} from 'react'
import {ActivityIndicator} from 'react-native'
import {useLatest} from '#/state/useLatest'

/** In pixels: how far the list has to be pulled to be loaded again. */
const enough = 64

/** Pulling a list down beyond its beginning loads it again. Returns the sign that then turns above it. */
export function usePullDown(
  scroller: RefObject<HTMLElement | null>,
  color: string,
  waitText: string,
  onRefresh: (() => Promise<unknown>) | undefined,
): ReactNode {
  const frame = useRef<HTMLDivElement>(null)
  const refresh = useLatest(onRefresh)
  const [isRefreshing, setIsRefreshing] = useState(false)
  useEffect(() => {
    const list = scroller.current!
    const room = frame.current!
    let from: number | undefined
    let pulled = 0
    const stretch = (height: number) => {
      pulled = height
      room.style.height = `${height}px`
    }
    const start = ({touches}: TouchEvent) => {
      from = refresh.current && list.scrollTop <= 0 ? touches[0]!.clientY : undefined
    }
    const move = ({touches}: TouchEvent) => {
      if (from === undefined) return
      // The further it is pulled, the harder it goes.
      stretch(Math.min(96, Math.max(0, (touches[0]!.clientY - from) * 0.5)))
    }
    const end = () => {
      if (pulled < enough) return stretch(0)
      stretch(enough)
      setIsRefreshing(true)
      refresh.current?.().finally(() => {
        stretch(0)
        setIsRefreshing(false)
      })
    }
    const parts = {touchstart: start, touchmove: move, touchend: end, touchcancel: () => stretch(0)}
    for (const [name, part] of Object.entries(parts))
      list.addEventListener(name, part as EventListener, {passive: true})
    return () => {
      for (const [name, part] of Object.entries(parts)) list.removeEventListener(name, part as EventListener)
    }
  }, [scroller])
  return (
    <div
      ref={frame}
      style={{height: 0, overflow: 'hidden', display: 'flex', alignItems: 'center', justifyContent: 'center'}}
    >
      <ActivityIndicator
        aria-hidden={!isRefreshing}
        aria-label={waitText}
        animating={isRefreshing}
        hidesWhenStopped={false}
        color={color}
      />
    </div>
  )
}
