import type {NfcPlatform} from '#/platform/card-reader/NfcPlatform'

/** For tests: a device to which cards are held. */
export class ScriptedCards implements NfcPlatform {
  state: 'enabled' | 'disabled' | 'missing' = 'enabled'
  /** The start of a session waits for this. */
  starting: Promise<unknown> = Promise.resolve()
  sessions = 0
  #onCard: ((id: string) => void) | undefined
  /** Called when the user ends the session on the system's own panel. */
  endSession = () => {}

  availability = async () => this.state

  async startSession(_: string, onCard: (id: string) => void, onEnd: () => void) {
    await this.starting
    this.sessions++
    this.#onCard = onCard
    this.endSession = () => {
      this.sessions--
      onEnd()
    }
  }

  say() {}

  async stopSession() {
    this.sessions--
    this.#onCard = undefined
  }

  hold(id: string) {
    this.#onCard?.(id)
  }
}
