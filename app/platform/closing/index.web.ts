const lossOfInput = 'input_lost'

/** The browser asks before it closes or reloads the window; returns how to stop. */
export function askBeforeClosing(): () => void {
  // A listener of its own for each caller: else the first one to be done would end the question for all.
  const ask = (event: Event) => event.preventDefault()
  addEventListener('beforeunload', ask)
  return () => removeEventListener('beforeunload', ask)
}

/** Starts the window anew, also where it holds unsaved input: `takeLossOfInput` tells of that afterwards. */
export function reloadUnasked(): void {
  const hasInput = !dispatchEvent(new Event('beforeunload', {cancelable: true}))
  if (hasInput) sessionStorage.setItem(lossOfInput, '')
  addEventListener('beforeunload', event => event.stopImmediatePropagation(), {capture: true})
  location.reload()
}

/** Whether this window lost unsaved input when it started anew. Answers so once. */
export function takeLossOfInput(): boolean {
  const isLost = sessionStorage.getItem(lossOfInput) !== null
  sessionStorage.removeItem(lossOfInput)
  return isLost
}
