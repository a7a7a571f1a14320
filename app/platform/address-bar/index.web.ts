import type {AddressBar} from '#/platform/address-bar/AddressBar'

// Two slashes at the beginning would name another site.
const shown = () => `${location.pathname.replace(/\/{2,}/g, '/')}${location.search}`
const entryOf = (state: unknown) => (state as {entry?: number} | null)?.entry

export const addressBar: AddressBar = {
  initial: shown(),
  entry: entryOf(history.state),
  show(place, entry, isNew) {
    if (isNew) history.pushState({entry}, '', place)
    else history.replaceState({entry}, '', place)
  },
  move: steps => history.go(steps),
  listen(listener) {
    const tell = (event: PopStateEvent) => listener(shown(), entryOf(event.state))
    addEventListener('popstate', tell)
    return () => removeEventListener('popstate', tell)
  },
  // A browser's is one of its own, and has been told to `listen`.
  listenToBackButton: () => () => {},
}
