import {useEffect} from 'react'
import {lifecycle} from '#/platform/lifecycle'
import {useIsShown} from '#/shell/router/shown'
import {useLatest} from '#/state/useLatest'

/** Calls back each time the program is on the screen again after another one, while it shows this page. */
export function useProgramReturn(onReturn: () => void): void {
  const isShown = useIsShown()
  const callback = useLatest(onReturn)
  useEffect(
    () => (isShown ? lifecycle.listen(isInForeground => isInForeground && callback.current()) : undefined),
    [isShown],
  )
}
