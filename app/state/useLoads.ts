import type {LoadingHolder, LoadState} from '#/state/LoadingHolder'
import {useHolderState} from '#/state/useHolder'

export interface Loads extends LoadState {
  readonly reload: () => Promise<unknown>
}

/** How the loads of several parts of a holder stand together, for a view that needs them all. */
export function useLoads<Data extends object>(
  holder: LoadingHolder<Data>,
  ...parts: readonly (keyof Data & string)[]
): Loads {
  const {loads} = useHolderState(holder)
  const states = parts.map((part): LoadState | undefined => loads[part])
  const reload = () => Promise.all(parts.map(part => holder.reload(part)))
  const failed = states.find(load => load?.status === 'failure')
  if (failed) return {...failed, reload}
  return {status: states.every(load => load?.status === 'success') ? 'success' : 'loading', reload}
}
