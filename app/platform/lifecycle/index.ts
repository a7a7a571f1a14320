import {AppState} from 'react-native'

/** Whether the program is on the screen, and when that changes. */
export const lifecycle = {
  get isInForeground(): boolean {
    return AppState.currentState !== 'background'
  },
  /** Calls `listener` each time the program comes to the foreground or leaves it; returns how to stop. */
  listen(listener: (isInForeground: boolean) => void): () => void {
    let was = lifecycle.isInForeground
    const subscription = AppState.addEventListener('change', state => {
      const is = state !== 'background'
      if (is !== was) listener(is)
      was = is
    })
    return () => subscription.remove()
  },
}
