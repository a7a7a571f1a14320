import type {SecureStorage} from '#/platform/secure-storage/SecureStorage'

const named = (key: string) => `secure.${key}`

/** A browser has no storage of its own for secrets: they stay in the page's storage, for this site alone. */
export const secureStorage: SecureStorage = {
  read: async key => localStorage.getItem(named(key)) || undefined,
  write: async (key, secret) => localStorage.setItem(named(key), secret),
  remove: async key => localStorage.removeItem(named(key)),
  wipe: async key => localStorage.setItem(named(key), ''),
  listen(key, onChange) {
    const tell = (event: StorageEvent) => event.key === named(key) && onChange(event.newValue ?? undefined)
    addEventListener('storage', tell)
    return () => removeEventListener('storage', tell)
  },
}
