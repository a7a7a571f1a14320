/** In milliseconds: a task that takes longer does not hold up the next one. */
const usualPatience = 3000

/**
 * A task that is wanted again and again, such as loading what somebody has changed: while it runs it is not begun
 * anew, but once more afterwards, however often it was wanted meanwhile. On a slow line it gets twice the time that the
 * last one took, or each would be overtaken by the next and none bring anything.
 */
export function oneAtATime(task: () => Promise<unknown>): () => void {
  let isRunning = false
  let isWanted = false
  let patience = usualPatience
  const run = async () => {
    isRunning = true
    while (isWanted) {
      isWanted = false
      const begin = Date.now()
      await Promise.race([task(), new Promise(resolve => setTimeout(resolve, patience))])
      patience = Math.max(usualPatience, 2 * (Date.now() - begin))
    }
    isRunning = false
  }
  return () => {
    isWanted = true
    if (!isRunning) void run()
  }
}
