import {useContext, useEffect, useRef} from 'react'
import {FloatingCubit, LayerKey} from '#/components/floating/FloatingCubit'
import {askToDiscard} from '#/components/useAskBeforeLeaving'
import {askBeforeClosing} from '#/platform/closing'
import {service} from '#/shell/service'
import {runSingleFlight} from '#/state/runSingleFlight'
import {usePage} from '#/state/useHolder'

/** `useAskBeforeLeaving` for a sheet: a tap beside it, Back and Escape ask before they close it. */
export function useAskBeforeDismissing(hasUnsaved: boolean, isSaving: boolean, close: () => void): void {
  const page = usePage()
  const key = useContext(LayerKey)
  const latest = useRef(close)
  useEffect(() => {
    latest.current = close
  })
  useEffect(() => (hasUnsaved ? askBeforeClosing() : undefined), [hasUnsaved])
  useEffect(() => {
    if (!hasUnsaved || isSaving || key === undefined) return
    const ask = async () => {
      if (await askToDiscard(page)) latest.current()
    }
    return service(FloatingCubit).askBeforeDismissing(
      key,
      () => void runSingleFlight('leave-sheet', undefined, ask),
    )
  }, [hasUnsaved, isSaving, key, page])
}
