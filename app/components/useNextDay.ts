import {useEffect, useRef} from 'react'
import {useToday} from '#/components/format/useNow'
import {useIsShown} from '#/shell/router/shown'

/** Calls back when the next day begins while the page is on the screen, or has begun since the program was. */
export function useNextDay(onBegin: () => void): void {
  const isShown = useIsShown()
  const today = useToday()
  const last = useRef(today)
  useEffect(() => {
    if (last.current === today) return
    last.current = today
    if (isShown) onBegin()
  })
}
