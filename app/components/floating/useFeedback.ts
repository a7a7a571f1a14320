import {useEffect} from 'react'
import {useLoadingOverlay} from '#/components/floating/loadingOverlay'
import {tellFailure} from '#/components/floating/tellFailure'
import type {LoadingHolder, LoadState} from '#/state/LoadingHolder'
import {useHolderState} from '#/state/useHolder'

/** Covers the screen while the holder saves something, and says which load has failed. */
export function useFeedback<Data extends object>(holder: LoadingHolder<Data>): void {
  useLoadingOverlay(useHolderState(holder, state => state.saving))
  useEffect(
    () =>
      holder.listen(({loads}, before) => {
        if (loads === before.loads) return
        const known = new Set(statesOf(before.loads))
        for (const load of statesOf(loads)) {
          if (load.status === 'failure' && !known.has(load)) tellFailure(load.error, true)
        }
      }),
    [holder],
  )
}

const statesOf = (loads: object) => Object.values(loads) as readonly LoadState[]
