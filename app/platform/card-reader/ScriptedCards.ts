import type {NfcPlatform} from '#/platform/card-reader/NfcPlatform'

/** For tests: a device to which they hold cards. */
export class ScriptedCards implements NfcPlatform {
  state: 'enabled' | 'disabled' | 'missing' = 'enabled'
  /** What waits here holds up the start of a session. */
  starting: Promise<unknown> = Promise.resolve()
  sessions = 0
  #onCard: ((id: string) => void) | undefined

  availability = async () => this.state

  async startSession(_: string, onCard: (id: string) => void) {
    await this.starting
    this.sessions++
    this.#onCard = onCard
  }

  async stopSession() {
    this.sessions--
    this.#onCard = undefined
  }

  hold(id: string) {
    this.#onCard?.(id)
  }
}
