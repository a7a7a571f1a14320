import {useEffect, useState} from 'react'

/** Whether something has been waited for long enough: its page then goes on without it. In seconds. */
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
