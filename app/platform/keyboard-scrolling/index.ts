/** Lets a keyboard scroll in a browser; a phone's scrolls nothing. */
export const useKeyboardScrolling = (_scroller: unknown): void => {}
