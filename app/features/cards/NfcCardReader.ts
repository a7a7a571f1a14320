import {nfcPlatform} from '#/platform/card-reader'
import type {NfcPlatform} from '#/platform/card-reader/NfcPlatform'
import {reportMessageWithContext} from '#/shell/crashReporting'

/** `unsupported` also where reading could not be started; `ended` when the phone or its user has ended it there. */
export type NfcScanAvailability = 'ok' | 'unsupported' | 'disabled' | 'ended'

export interface NfcTagRead {
  /** The card's number: upper-case hexadecimal digits without separators. */
  readonly tagId: string
}

/** A card that stays at the phone is told again only after this many milliseconds. */
const sameCard = 2500

interface Claim {
  readonly onRead: (read: NfcTagRead) => void
  readonly tell: (availability: NfcScanAvailability) => void
}

/**
 * Reads the cards that are held to the phone. The device has one session for all views that read: the first begins it,
 * the last ends it, one step after another.
 */
export class NfcCardReader {
  readonly #claims = new Set<Claim>()
  #isRunning = false
  #last: {readonly tagId: string; readonly at: number} | undefined
  #steps: Promise<unknown> = Promise.resolve()

  constructor(private readonly platform: NfcPlatform = nfcPlatform) {}

  /** Calls `onRead` with each card until the returned function is called, and `tell` with whether it can read. */
  read(
    prompt: string,
    onRead: (read: NfcTagRead) => void,
    tell: (availability: NfcScanAvailability) => void,
  ): () => void {
    const claim = {onRead, tell}
    this.#claims.add(claim)
    this.#inTurn(async () => {
      if (!this.#claims.has(claim)) return
      const availability = await this.#start(prompt)
      if (availability !== 'ok') this.#claims.delete(claim)
      tell(availability)
    })
    return () => {
      if (this.#claims.delete(claim)) this.#inTurn(() => this.#stopWhenUnused())
    }
  }

  #inTurn(step: () => Promise<void>) {
    this.#steps = this.#steps.then(step)
  }

  async #start(prompt: string): Promise<NfcScanAvailability> {
    const availability = await this.checkAvailability()
    if (availability !== 'ok' || this.#isRunning) return availability
    try {
      await this.platform.startSession(prompt, this.#onTagDiscovered, this.#onEnd)
      this.#isRunning = true
      return 'ok'
    } catch (error) {
      report('NFC session failed to start', error)
      return 'unsupported'
    }
  }

  /** Shows a text on the phone's own panel, which covers the page while it reads. */
  say(text: string): void {
    this.platform.say(text)
  }

  readonly #onEnd = () => {
    this.#isRunning = false
    const claims = [...this.#claims]
    this.#claims.clear()
    for (const {tell} of claims) tell('ended')
  }

  async #stopWhenUnused() {
    if (this.#claims.size > 0 || !this.#isRunning) return
    this.#isRunning = false
    this.#last = undefined
    try {
      await this.platform.stopSession()
    } catch (error) {
      report('NFC session failed to stop', error)
    }
  }

  /** Never fails. */
  async checkAvailability(): Promise<NfcScanAvailability> {
    try {
      const answer = await this.platform.availability()
      return answer === 'enabled' ? 'ok' : answer === 'disabled' ? 'disabled' : 'unsupported'
    } catch (error) {
      report('NFC availability check failed', error)
      return 'unsupported'
    }
  }

  readonly #onTagDiscovered = (id: string) => {
    const tagId = id.replace(/[^\da-f]/gi, '').toUpperCase()
    const at = Date.now()
    if (!tagId || (this.#last?.tagId === tagId && at - this.#last.at < sameCard)) return
    this.#last = {tagId, at}
    for (const {onRead} of [...this.#claims]) onRead({tagId})
  }
}

const report = (what: string, error: unknown) =>
  reportMessageWithContext(`${what}: ${error instanceof Error ? error.message : error}`, 'NfcCardReader')
