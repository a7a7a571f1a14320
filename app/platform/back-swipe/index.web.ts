import type {UseBackSwipe} from '#/platform/back-swipe/useBackSwipe'

/** Browsers go back by themselves. */
export const useBackSwipe: UseBackSwipe = () => undefined
