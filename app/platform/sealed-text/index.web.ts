import type {SealedText} from '#/platform/sealed-text/SealedText'

const name = 'sealed_text'

/** Somebody may have signed out in another window. A session that has run out leaves an empty token. */
const hasSignedOut = () => localStorage.getItem('secure.auth_token') === null

/**
 * Session storage belongs to one tab and goes with it, but gives the text back after a reload, and when a phone's
 * browser had thrown the tab out.
 */
export const sealedText: SealedText = {
  async read() {
    if (hasSignedOut()) sessionStorage.removeItem(name)
    return sessionStorage.getItem(name) ?? undefined
  },
  write: async text => sessionStorage.setItem(name, text),
  remove: async () => sessionStorage.removeItem(name),
}
