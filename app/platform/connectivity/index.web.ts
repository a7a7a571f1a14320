import type {ConnectionKind, Connectivity} from '#/platform/connectivity/Connectivity'

const kinds: {readonly [type: string]: ConnectionKind} = {wifi: 'wifi', ethernet: 'wifi', cellular: 'mobile'}

/** Only browsers on phones have `connection`. */
const connection = () => (navigator as Navigator & {connection?: EventTarget & {type?: string}}).connection

/** iPads call themselves Macs. */
const isHandheld = () =>
  /Mobi|Android/.test(navigator.userAgent) ||
  (/Macintosh/.test(navigator.userAgent) && navigator.maxTouchPoints > 1)

function now(): ConnectionKind {
  if (!navigator.onLine) return 'none'
  // A computer on a desk has a line whose bytes nobody counts.
  return kinds[connection()?.type ?? ''] ?? (isHandheld() ? 'other' : 'wifi')
}

export const connectivity: Connectivity = {
  get kind() {
    return now()
  },
  get isKindHidden() {
    return isHandheld() && !connection()?.type
  },
  listen(listener) {
    const tell = () => listener(now())
    addEventListener('online', tell)
    addEventListener('offline', tell)
    connection()?.addEventListener('change', tell)
    return () => {
      removeEventListener('online', tell)
      removeEventListener('offline', tell)
      connection()?.removeEventListener('change', tell)
    }
  },
}
