import {useSyncExternalStore} from 'react'

// Measured when it changes and not when a view asks, which would have the browser lay out the page at once.
let height = 0
globalThis.visualViewport?.addEventListener('resize', () => {
  const {height: seen, scale} = visualViewport!
  height = Math.max(0, Math.round(innerHeight - seen * scale))
})

const listen = (listener: () => void) => {
  visualViewport?.addEventListener('resize', listener)
  return () => visualViewport?.removeEventListener('resize', listener)
}

/** On a phone's browser the keyboard lies over the page; the part still seen tells its height. */
export const useKeyboardHeight = (): number => useSyncExternalStore(listen, () => height)

/** Scrolls to the field that is typed into, where the keyboard has taken its place. */
export const showFocusedField = (): void => document.activeElement?.scrollIntoView({block: 'nearest'})

/** Puts the keyboard away where one lies on the screen. With a real one people type on. */
export function endTyping(): void {
  if (height > 0) (document.activeElement as HTMLElement | null)?.blur()
}

/** The keyboard goes with the focus, which the new sheet or page takes. */
export const hideKeyboard = (): void => {}
