import {useLayoutEffect} from 'react'
import {dismissFailure, SnackbarCubit} from '#/components/floating/snackbar'
import {keepFromTelling} from '#/components/floating/tellFailure'
import {service} from '#/shell/service'
import type {LoadingHolder, LoadState} from '#/state/LoadingHolder'
import {useHolderState} from '#/state/useHolder'

/**
 * For a view that shows a failure in the place of its data: no message at the page's foot says the same once more, also
 * when something else had failed a moment before.
 */
export function useToldInPlace<Data extends object>(holder: LoadingHolder<Data>, failure: unknown): void {
  const {loads} = useHolderState(holder)
  useLayoutEffect(() => {
    for (const {error} of Object.values(loads) as readonly LoadState[]) {
      if (error instanceof Error && error.message === (failure as Error | undefined)?.message)
        keepFromTelling(error)
    }
    const {bar} = service(SnackbarCubit).state
    if (bar?.isInSight && bar.text === (failure as Error | undefined)?.message) dismissFailure()
  }, [loads, failure])
}
