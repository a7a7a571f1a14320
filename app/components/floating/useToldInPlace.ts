import {useLayoutEffect} from 'react'
import {keepFromTelling} from '#/components/floating/tellFailure'
import type {LoadingHolder, LoadState} from '#/state/LoadingHolder'
import {useHolderState} from '#/state/useHolder'

/**
 * For a view that shows nothing but this failure, where its data would stand: no message at the page's foot says the
 * same once more.
 */
export function useToldInPlace<Data extends object>(holder: LoadingHolder<Data>, failure: unknown): void {
  const {loads} = useHolderState(holder)
  useLayoutEffect(() => {
    for (const {error} of Object.values(loads) as readonly LoadState[]) {
      if (error instanceof Error && error.message === (failure as Error | undefined)?.message)
        keepFromTelling(error)
    }
  }, [loads, failure])
}
