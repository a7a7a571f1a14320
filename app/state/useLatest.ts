import {type RefObject, useEffect, useRef} from 'react'

/** For timers and listeners that outlive a redraw: they read the latest value from `current`. */
export function useLatest<Value>(value: Value): Readonly<RefObject<Value>> {
  const latest = useRef(value)
  useEffect(() => {
    latest.current = value
  })
  return latest
}
