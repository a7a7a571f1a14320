import {createContext, useContext, useEffect, useRef} from 'react'
import {afterChanges} from '#/state/unsavedChanges'
import {useLatest} from '#/state/useLatest'

const Shown = createContext(true)

export const ShownProvider = Shown

/** Whether the page or tab around this view is the one on the screen. */
export const useIsShown = (): boolean => useContext(Shown)

/**
 * Calls back each time the page or tab is on the screen again after another one. Whoever comes may be quicker than what
 * they have just saved elsewhere: then once more when that is there.
 */
export function useReturn(onReturn: () => void): void {
  const isShown = useIsShown()
  const wasShown = useRef(isShown)
  const callback = useLatest(onReturn)
  useEffect(() => {
    if (isShown && !wasShown.current) callback.current()
    wasShown.current = isShown
    return isShown ? afterChanges(() => callback.current()) : undefined
  }, [isShown])
}
