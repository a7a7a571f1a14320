import {type RefObject, useEffect, useRef} from 'react'

/** For timers and listeners that stay while the view is drawn again: they read `current` when their time has come. */
export function useLatest<Value>(value: Value): Readonly<RefObject<Value>> {
  const latest = useRef(value)
  useEffect(() => {
    latest.current = value
  })
  return latest
}
