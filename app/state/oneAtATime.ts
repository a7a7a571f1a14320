/** In milliseconds: a task that takes longer does not hold up the next one. */
const usualPatience = 3000

/**
 * For news that may come many times a minute: `task` loads a list. News that comes while it runs has it run once more
 * afterwards, however much there is. On a slow line it gets twice the time that the last run took, or each answer would
 * be overtaken by the next. Nobody awaits the answer; where somebody does, `sharedRequest` serves.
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
