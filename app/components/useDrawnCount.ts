import {startTransition, useEffect, useState} from 'react'

/** How many parts of a long page are drawn by now: some at once, and as many more with each frame. */
export function useDrawnCount(total: number, step = 1): number {
  const [count, setCount] = useState(step)
  const isComplete = count >= total
  useEffect(() => {
    if (isComplete) return
    const frame = requestAnimationFrame(() => startTransition(() => setCount(count + step)))
    return () => cancelAnimationFrame(frame)
  }, [count, step, isComplete])
  return Math.min(count, total)
}
