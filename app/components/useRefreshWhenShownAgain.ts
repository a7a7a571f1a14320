import {useRef} from 'react'
import {useProgramReturn} from '#/components/useProgramReturn'
import {useReturn} from '#/shell/router/shown'
import {useLatest} from '#/state/useLatest'

/** Calls `refresh` when the page is on the screen again, after another page or another program. */
export function useRefreshWhenShownAgain(refresh: () => void, delay = 100): void {
  const last = useRef(Number.NEGATIVE_INFINITY)
  const latest = useLatest(refresh)
  const refreshNow = () => {
    last.current = Date.now()
    latest.current()
  }
  // Later, so that the page is drawn first.
  useReturn(() => setTimeout(refreshNow, delay))
  useProgramReturn(() => {
    // A device's clock may have been put back meanwhile.
    if (Math.abs(Date.now() - last.current) >= 1000) refreshNow()
  })
}
