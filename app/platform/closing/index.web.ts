const ask = (event: Event) => event.preventDefault()

/** The browser asks before it closes or reloads the window; returns how to stop. */
export function askBeforeClosing(): () => void {
  addEventListener('beforeunload', ask)
  return () => removeEventListener('beforeunload', ask)
}
