import {useEffect, useRef} from 'react'
import {say} from '#/platform/spoken'

/** Has a screen reader say a text each time that it changes, and not when it is first known. */
export function useSpokenChange(text: string | undefined): void {
  const known = useRef<string>(undefined)
  useEffect(() => {
    if (text && known.current !== undefined) say(text)
    known.current = text ?? known.current
  }, [text])
}
