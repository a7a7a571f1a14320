import type {LoadingHolder, Status} from '#/state/LoadingHolder'
import {useHolderState} from '#/state/useHolder'

export interface Loads {
  readonly status: Status
  readonly error: unknown
  readonly reload: () => Promise<unknown>
}

/** How several parts of a holder stand together, for a view that needs them all. */
export function useLoads<Data extends object>(
  holder: LoadingHolder<Data>,
  ...parts: readonly (keyof Data & string)[]
): Loads {
  const {loads, error} = useHolderState(holder)
  const isFailed = parts.some(part => loads[part] === 'failure')
  const isComplete = parts.every(part => loads[part] === 'success')
  return {
    status: isFailed ? 'failure' : isComplete ? 'success' : 'loading',
    error,
    reload: () => Promise.all(parts.map(part => holder.reload(part))),
  }
}
