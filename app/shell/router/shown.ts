import {createContext, useContext, useEffect, useRef} from 'react'
import {afterChanges} from '#/state/unsavedChanges'
import {useLatest} from '#/state/useLatest'

const Shown = createContext(true)

export const ShownProvider = Shown

/** Whether the page or tab around this view is the one on the screen. */
export const useIsShown = (): boolean => useContext(Shown)

/**
 * Calls back each time the page or tab is on the screen again after another one, and once more when a change that was
 * still being saved by then is done. A page that is opened anew then has its holder load again: see `LoadingHolder`.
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
