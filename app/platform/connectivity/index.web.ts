import type {ConnectionKind, Connectivity} from '#/platform/connectivity/Connectivity'

const now = (): ConnectionKind => (navigator.onLine ? 'other' : 'none')

export const connectivity: Connectivity = {
  get kind() {
    return now()
  },
  listen(listener) {
    const tell = () => listener(now())
    addEventListener('online', tell)
    addEventListener('offline', tell)
    return () => {
      removeEventListener('online', tell)
      removeEventListener('offline', tell)
    }
  },
}
