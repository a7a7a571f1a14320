import {useEffect} from 'react'
import {useProgramReturn} from '#/components/useProgramReturn'
import {lifecycle} from '#/platform/lifecycle'
import {useIsShown, useReturn} from '#/shell/router/shown'
import type {LoadingHolder} from '#/state/LoadingHolder'

/**
 * Loads a part again every so many milliseconds while the page is looked at, and at once when somebody comes back to
 * it: for data that changes by itself.
 */
export function useReloadWhileShown<Data extends object>(
  holder: LoadingHolder<Data>,
  part: keyof Data & string,
  period: number,
): void {
  const isShown = useIsShown()
  const reload = () => {
    // On a slow network the next round would overtake every answer.
    if (holder.state.loads[part]?.status !== 'loading') void holder.reload(part)
  }
  useReturn(reload)
  useProgramReturn(reload)
  useEffect(() => {
    if (!isShown) return
    const timer = setInterval(() => lifecycle.isInForeground && reload(), period)
    return () => clearInterval(timer)
  }, [isShown, holder, part, period])
}
