import {useEffect} from 'react'
import {connectivity} from '#/platform/connectivity'
import {useLatest} from '#/state/useLatest'

/** Tries again as soon as there is a network: a driver or a teacher in class has no hand free for it. */
export function useRetryOnNetwork(retry: () => void): void {
  const latest = useLatest(retry)
  useEffect(() => {
    let {kind: before} = connectivity
    return connectivity.listen(kind => {
      // A phone also calls this when the line gets slower or faster: that is no reason to begin anew.
      if (kind !== 'none' && kind !== before) latest.current()
      before = kind
    })
  }, [latest])
}
