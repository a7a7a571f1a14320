import type {NfcPlatform} from '#/platform/card-reader/NfcPlatform'

/** For tests: a device to which they hold cards. */
export class ScriptedCards implements NfcPlatform {
  state: 'enabled' | 'disabled' | 'missing' = 'enabled'
  /** What waits here holds up the start of a session. */
  starting: Promise<unknown> = Promise.resolve()
  sessions = 0
  #onCard: ((id: string) => void) | undefined
  /** As the user does on the system's own panel. */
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
