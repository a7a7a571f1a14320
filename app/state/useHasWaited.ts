import {useEffect, useState} from 'react'

/** Whether a page has waited long enough, in seconds, and goes on without what it waits for. */
export function useHasWaited(isWaiting: boolean, patience: number): boolean {
  const [isOver, setIsOver] = useState(false)
  useEffect(() => {
    if (!isWaiting) return
    const timer = setTimeout(() => setIsOver(true), patience * 1000)
    return () => {
      clearTimeout(timer)
      setIsOver(false)
    }
  }, [isWaiting, patience])
  return isWaiting && isOver
}
