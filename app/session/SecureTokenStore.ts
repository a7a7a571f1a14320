import {secureStorage} from '#/platform/secure-storage'
import {reportError} from '#/shell/crashReporting'

const key = 'auth_token'

/** The token of the signed-in user. Memory leads; the device's secure storage follows, change by change. */
export class SecureTokenStore {
  #token: string | undefined
  #isKnown = false
  #stored = Promise.resolve()

  /** Undefined without a session, and while the device does not let its storage be read. */
  async read(): Promise<string | undefined> {
    if (!this.#isKnown) {
      try {
        const stored = await secureStorage.read(key)
        // Someone may have signed in or out while the device was read: that is newer.
        if (!this.#isKnown) this.#token = stored || undefined
        this.#isKnown = true
      } catch (error) {
        // A locked phone may refuse. What is stored stays, and the next request asks again.
        reportError(error, 'SecureTokenStore', {operation: 'read'})
      }
    }
    return this.#token
  }

  /** Asks the device once more: another window may have stored a token since. */
  readAgain(): Promise<string | undefined> {
    this.#isKnown = false
    return this.read()
  }

  /** Whether nobody is signed in for certain: while the device does not let its storage be read, nobody knows. */
  async isMissing(): Promise<boolean> {
    const token = await this.read()
    return this.#isKnown && !token
  }

  write(token: string): Promise<void> {
    return this.#keep(token, () => secureStorage.write(key, token))
  }

  /** The user is signing out: the device forgets the token, and this window keeps it for its last requests. */
  leave(): Promise<void> {
    return this.#keep(this.#token, () => secureStorage.remove(key))
  }

  /** The user has signed out. */
  clear(): Promise<void> {
    return this.#keep(undefined, () => secureStorage.remove(key))
  }

  /** The server no longer accepts it. */
  async expire(): Promise<void> {
    // Where another window was first, somebody may have signed in there since.
    if (this.#isKnown && !this.#token) return
    return this.#keep(undefined, () => secureStorage.wipe(key))
  }

  /** Tells which token another window has now: none where its user signed out, and an empty one where it expired. */
  listenToOtherWindows(onChange: (token: string | undefined) => void): () => void {
    return secureStorage.listen(key, onChange)
  }

  /** Takes over the token of another window. */
  takeOver(token: string): void {
    this.#token = token || undefined
    this.#isKnown = true
  }

  #keep(token: string | undefined, store: () => Promise<void>): Promise<void> {
    this.#token = token
    this.#isKnown = true
    this.#stored = this.#stored
      .then(store)
      .catch(error => reportError(error, 'SecureTokenStore', {operation: 'write'}))
    return this.#stored
  }
}
