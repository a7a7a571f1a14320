import {useContext, useEffect} from 'react'
import {FloatingCubit, LayerKey} from '#/components/floating/FloatingCubit'
import {askToDiscard} from '#/components/useAskBeforeLeaving'
import {askBeforeClosing} from '#/platform/closing'
import {service} from '#/shell/service'
import {translate} from '#/shell/texts/translate'
import {runSingleFlight} from '#/state/runSingleFlight'
import {usePage} from '#/state/useHolder'
import {useLatest} from '#/state/useLatest'

/**
 * `useAskBeforeLeaving` for a sheet: a tap beside it, Back and Escape ask before they close it. The returned function
 * does the same for a button.
 */
export function useAskBeforeDismissing(
  hasUnsaved: boolean,
  isSaving: boolean,
  close: () => void,
): () => void {
  const page = usePage()
  const key = useContext(LayerKey)
  const latest = useLatest(close)
  const asks = hasUnsaved && !isSaving
  const ask = () =>
    void runSingleFlight('leave-sheet', undefined, async () => {
      // "Stay", not "Cancel": the sheet has such a button, which its user has just pressed.
      if (await askToDiscard(page, {cancelLabel: translate('form.discard.stay')})) latest.current()
    })
  useEffect(() => (hasUnsaved ? askBeforeClosing() : undefined), [hasUnsaved])
  useEffect(() => {
    if (!asks || key === undefined) return
    return service(FloatingCubit).askBeforeDismissing(key, ask)
  }, [asks, key, page])
  return asks ? ask : close
}
