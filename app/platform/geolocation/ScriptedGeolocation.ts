import type {Geolocation, LocationReadiness, Position} from '#/platform/geolocation/Geolocation'

/** For tests: a device that is where they say. */
export class ScriptedGeolocation implements Geolocation {
  answer: LocationReadiness | Promise<LocationReadiness> = 'ok'
  /** What a request for a single position gets; it waits in vain without. */
  spot: Position | undefined
  /** How often each was asked for. */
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
