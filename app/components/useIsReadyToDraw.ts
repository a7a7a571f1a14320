import {useDeferredValue} from 'react'

/**
 * Whether to draw a page's content: a moment after it has been loaded. React then draws it piece by piece, and taps and
 * letters come in between.
 */
export const useIsReadyToDraw = (isThere: boolean): boolean => useDeferredValue(isThere) && isThere
