import {useContext, useEffect, useState} from 'react'
import {FormObstacles} from '#/components/FormSubmit'

/**
 * Keeps the form around a field from being saved while there is an `obstacle`. The answer has it again as soon as its
 * user is to read it; call `tell` when the field is left.
 */
export function useObstacle(obstacle: string | undefined, focus: () => void) {
  const obstacles = useContext(FormObstacles)
  const [isTold, setIsTold] = useState(false)
  if (isTold && !obstacle) setIsTold(false)
  useEffect(() => {
    if (!obstacle || !obstacles) return
    const leadThere = () => {
      setIsTold(true)
      focus()
    }
    obstacles.add(leadThere)
    return () => void obstacles.delete(leadThere)
  }, [obstacle, obstacles])
  return {obstacle: isTold ? obstacle : undefined, tell: () => setIsTold(true)}
}
