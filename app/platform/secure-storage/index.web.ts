import type {SecureStorage} from '#/platform/secure-storage/SecureStorage'

const named = (key: string) => `secure.${key}`

const listeners = new Set<(event: StorageEvent) => void>()
addEventListener('storage', event => {
  for (const listener of [...listeners]) listener(event)
})

/** A browser has no storage of its own for secrets: they stay in the page's storage, for this site alone. */
export const secureStorage: SecureStorage = {
  read: async key => localStorage.getItem(named(key)) || undefined,
  async write(key, secret) {
    localStorage.setItem(named(key), secret)
    askToKeepAll()
  },
  remove: async key => localStorage.removeItem(named(key)),
  wipe: async key => localStorage.setItem(named(key), ''),
  listen(key, onChange) {
    const tell = (event: StorageEvent) => event.key === named(key) && onChange(event.newValue ?? undefined)
    listeners.add(tell)
    return () => listeners.delete(tell)
  },
}

/**
 * Safari deletes a page's data, also input that was not sent, after a week without a visit. Others don't, and Firefox
 * would put the question to its user.
 */
function askToKeepAll(): void {
  if (/^Apple/.test(navigator.vendor)) navigator.storage?.persist?.().catch(() => {})
}
