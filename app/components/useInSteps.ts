import {useDeferredValue} from 'react'

/**
 * Whether to draw what a page has waited for: a moment after it is there. React then does so piece by piece, and taps
 * and letters come in between.
 */
export const useInSteps = (isThere: boolean): boolean => useDeferredValue(isThere) && isThere
