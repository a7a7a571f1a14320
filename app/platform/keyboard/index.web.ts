import {useSyncExternalStore} from 'react'

const listen = (listener: () => void) => {
  visualViewport?.addEventListener('resize', listener)
  return () => visualViewport?.removeEventListener('resize', listener)
}

/** On a phone's browser the keyboard lies over the page; the part still seen tells its height. */
export function useKeyboardHeight(): number {
  return useSyncExternalStore(listen, () =>
    visualViewport ? Math.max(0, Math.round(innerHeight - visualViewport.height * visualViewport.scale)) : 0,
  )
}
