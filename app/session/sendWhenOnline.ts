import {connectivity} from '#/platform/connectivity'
import {AppException, mayHaveArrived, RateLimitedException} from '#/session/AppException'

/** In milliseconds: where there is a network, it may still carry nothing. */
const usualPause = 5000

interface Perseverance {
  /** The change was tried before, and nobody knows whether the server has made it. */
  readonly isDoubtful?: boolean
  /** Whether the server has made the change, when its answer was lost. */
  readonly isMade: () => Promise<boolean>
  /** False once the change is not wanted any more: then the last failure is the outcome. */
  readonly isWanted: () => boolean
  /** Called as the wait for a network begins. */
  readonly onWait: () => void
}

/** How long to wait after this failure before the next try; undefined when there shall be none. */
function pauseAfter(error: unknown): number | undefined {
  // After a dead zone a phone sends all its changes at once, which may be too many for the server.
  if (error instanceof RateLimitedException) return (error.retryAfterSeconds ?? 0) * 1000 || usualPause
  return error instanceof AppException && error.isNetwork ? usualPause : undefined
}

/** Makes a change that must not be lost: without a network it waits for one. */
export async function sendWhenOnline(
  change: () => Promise<unknown>,
  {isDoubtful = false, isMade, isWanted, onWait}: Perseverance,
): Promise<void> {
  let mayBeMade = isDoubtful
  for (;;) {
    try {
      if (!mayBeMade || !(await isMade())) await change()
      return
    } catch (error) {
      const wait = pauseAfter(error)
      if (wait === undefined || !isWanted()) throw error
      mayBeMade ||= mayHaveArrived(error)
      onWait()
      await nextChance(wait)
    }
  }
}

/** Resolves when there is a network again, and after a while in any case. */
export const nextChance = (pause = usualPause): Promise<void> =>
  new Promise(resolve => {
    const end = () => {
      clearTimeout(timer)
      forget()
      resolve()
    }
    const timer = setTimeout(end, pause)
    const forget = connectivity.listen(kind => kind !== 'none' && end())
  })
