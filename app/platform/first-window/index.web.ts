let isFirst = false

/**
 * Whether this window is the first of those that are open: it does the work that one window is enough for. Pages
 * without a certificate cannot know, and each of them takes itself for the first.
 */
export function isFirstWindow(): Promise<boolean> {
  if (isFirst || !navigator.locks) return Promise.resolve(true)
  return new Promise((resolve, reject) => {
    const answer = (lock: Lock | null) => {
      isFirst = lock !== null
      resolve(isFirst)
      // Held until the window is closed.
      return isFirst ? new Promise<void>(() => {}) : undefined
    }
    navigator.locks.request('first-window', {ifAvailable: true}, answer).catch(reject)
  })
}
