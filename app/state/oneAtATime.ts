/** A task that takes longer does not hold up the next one. */
const patience = 3000

/**
 * A task that is wanted again and again, such as loading what somebody has changed: while it runs it is not begun
 * anew, but once more afterwards, however often it was wanted meanwhile.
 */
export function oneAtATime(task: () => Promise<unknown>): () => void {
  let isRunning = false
  let isWanted = false
  const run = async () => {
    isRunning = true
    while (isWanted) {
      isWanted = false
      await Promise.race([task(), new Promise(resolve => setTimeout(resolve, patience))])
    }
    isRunning = false
  }
  return () => {
    isWanted = true
    if (!isRunning) void run()
  }
}
