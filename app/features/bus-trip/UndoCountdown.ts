import type {StudentTripAction} from '#/features/bus-trip/tripStudentActions'
import {lifecycle} from '#/platform/lifecycle'
import {StateHolder} from '#/state/StateHolder'

export const undoSeconds = 3

interface Countdown {
  /** The action that is done at the end; undefined while none waits. */
  readonly action: StudentTripAction | undefined
  readonly secondsLeft: number
  /** How often a countdown was begun or ended. */
  readonly turn: number
}

const running = new Set<UndoCountdown>()

/**
 * A tap that can be taken back for a few seconds. Leaving the page does not take it back: then its action is done at
 * once.
 */
export class UndoCountdown extends StateHolder<Countdown> {
  #timer: ReturnType<typeof setInterval> | undefined
  #run: () => void = () => {}

  constructor() {
    super({action: undefined, secondsLeft: 0, turn: 0})
    // Timers stand still while the phone is locked, so the action is done before.
    this.own(lifecycle.listen(isInForeground => isInForeground || this.finish()))
  }

  /** Ends all countdowns: the trip is about to end. */
  static finishAll(): void {
    for (const countdown of [...running]) countdown.finish()
  }

  start(action: StudentTripAction, run: () => void): void {
    this.undo()
    running.add(this)
    this.#run = run
    this.emit({action, secondsLeft: undoSeconds, turn: this.state.turn + 1})
    this.#timer = setInterval(() => {
      const {secondsLeft} = this.state
      if (secondsLeft > 1) this.emit({secondsLeft: secondsLeft - 1})
      else this.finish()
    }, 1000)
  }

  undo(): void {
    clearInterval(this.#timer)
    if (running.delete(this)) this.emit({action: undefined, secondsLeft: 0, turn: this.state.turn + 1})
  }

  finish(): void {
    if (!running.has(this)) return
    this.undo()
    this.#run()
  }

  override close(): void {
    this.finish()
    super.close()
  }
}
