import {useEffect} from 'react'
import {connectivity} from '#/platform/connectivity'
import {useLatest} from '#/state/useLatest'

/** Tries again by itself as soon as there is a network: who drives or stands before a class has no hand free for it. */
export function useRetryOnNetwork(retry: () => void): void {
  const latest = useLatest(retry)
  useEffect(() => {
    let {kind: before} = connectivity
    return connectivity.listen(kind => {
      // A phone also tells how fast the line is: that is no reason to begin anew.
      if (kind !== 'none' && kind !== before) latest.current()
      before = kind
    })
  }, [latest])
}
