import type {Geolocation, LocationReadiness, Position} from '#/platform/geolocation/Geolocation'

/** For tests: a device whose place the test sets. */
export class ScriptedGeolocation implements Geolocation {
  answer: LocationReadiness | Promise<LocationReadiness> = 'ok'
  /** The answer to a request for a single position, which waits in vain while there is none. */
  spot: Position | undefined
  /** How often each kind of request was made. */
  readonly asked = {current: 0, share: 0}
  readonly #listeners = new Set<{
    onPosition: (position: Position) => void
    onFailure: (error: unknown) => void
  }>()

  get isShared(): boolean {
    return this.#listeners.size > 0
  }

  readiness = async () => this.answer
  isRefusedForGood = async () => false
  openSettings = () => {}

  current = async () => {
    this.asked.current++
    return this.spot ?? new Promise<never>(() => {})
  }

  watch = (onPosition: (position: Position) => void, onFailure: (error: unknown) => void) => {
    const listener = {onPosition, onFailure}
    this.#listeners.add(listener)
    return () => void this.#listeners.delete(listener)
  }

  share: Geolocation['share'] = (_, onPosition, onFailure) => {
    this.asked.share++
    return this.watch(onPosition, onFailure)
  }

  move(position: Position): void {
    for (const {onPosition} of [...this.#listeners]) onPosition(position)
  }

  fail(error: unknown): void {
    for (const {onFailure} of [...this.#listeners]) onFailure(error)
  }
}
