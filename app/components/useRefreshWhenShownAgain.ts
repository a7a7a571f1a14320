import {useRef} from 'react'
import {useProgramReturn} from '#/components/useProgramReturn'
import {useReturn} from '#/shell/router/shown'
import {useLatest} from '#/state/useLatest'

/** Runs when the page is on the screen again, after another page or another program; once a second at most. */
export function useRefreshWhenShownAgain(refresh: () => void, delay = 100): void {
  const last = useRef(Number.NEGATIVE_INFINITY)
  const latest = useLatest(refresh)
  const refreshOnce = () => {
    // A device's clock may have been put back meanwhile.
    if (Math.abs(Date.now() - last.current) < 1000) return
    last.current = Date.now()
    latest.current()
  }
  // The page is drawn first.
  useReturn(() => setTimeout(refreshOnce, delay))
  useProgramReturn(refreshOnce)
}
