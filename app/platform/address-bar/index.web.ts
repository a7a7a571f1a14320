import type {AddressBar, Entry} from '#/platform/address-bar/AddressBar'

// Two slashes at the beginning would name another site.
const shown = () => `${location.pathname.replace(/\/{2,}/g, '/')}${location.search}`
const entryOf = (state: unknown) => (state as {entry?: Entry} | null)?.entry

/** In milliseconds: a browser says nothing of a step that led nowhere, or out of the program. */
const longestMove = 1000

/**
 * A browser moves a while after it was told to. Changes to its history wait until then: they would change the entry
 * that is being left, and the page that was left would come back.
 */
const waiting: (() => void)[] = []
let finishMove: (() => void) | undefined

function inTurn(run: () => void) {
  if (finishMove) waiting.push(run)
  else run()
}

function move(steps: number) {
  const timer = setTimeout(() => finishMove?.(), longestMove)
  finishMove = () => {
    clearTimeout(timer)
    finishMove = undefined
    while (!finishMove && waiting.length > 0) waiting.shift()!()
  }
  history.go(steps)
}

export const addressBar: AddressBar = {
  initial: shown(),
  entry: entryOf(history.state),
  show: (place, entry, isNew) =>
    inTurn(() => {
      if (isNew) history.pushState({entry}, '', place)
      else history.replaceState({entry}, '', place)
    }),
  move: steps => inTurn(() => move(steps)),
  listen(listener) {
    const tell = (event: PopStateEvent) => {
      if (finishMove) finishMove()
      else listener(shown(), entryOf(event.state))
    }
    addEventListener('popstate', tell)
    return () => removeEventListener('popstate', tell)
  },
  // A browser's back button moves through its history: see `listen`.
  listenToBackButton: () => () => {},
}
