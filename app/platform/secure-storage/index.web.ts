import {reloadUnasked} from '#/platform/closing'
import type {SecureStorage} from '#/platform/secure-storage/SecureStorage'

const named = (key: string) => `secure.${key}`

/** A browser has no storage of its own for secrets: they stay in the page's storage, for this site alone. */
export const secureStorage: SecureStorage = {
  read: async key => localStorage.getItem(named(key)) ?? undefined,
  write: async (key, secret) => localStorage.setItem(named(key), secret),
  remove: async key => localStorage.removeItem(named(key)),
}

// Somebody signed in or out in another window: this one must not go on with a session that is over.
addEventListener('storage', ({key}) => key === named('auth_token') && reloadUnasked())
