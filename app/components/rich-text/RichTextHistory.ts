/*
 * Listens to a controller and files the state before a change of text or styles under the past,
 * while undone states wait in the future. Undo and redo move one state between the two stacks and
 * restore it, which the listener must not record.
 */
import type {RichTextController, RichTextState} from '#/components/rich-text/RichTextController'

const mostSteps = 200
/** In milliseconds: letters that are typed without a longer pause are undone together. */
const pause = 600

/** The earlier and later states of a text, for "Undo" and "Redo". */
export class RichTextHistory {
  #past: readonly RichTextState[] = []
  #future: readonly RichTextState[] = []
  #changedAt = -Infinity
  #isStepping = false

  constructor(private readonly controller: RichTextController) {
    controller.listen((state, previous) => this.#follow(state, previous))
  }

  undo(): void {
    const state = this.#past.at(-1)
    if (!state) return
    this.#future = [...this.#future, this.controller.state]
    this.#past = this.#past.slice(0, -1)
    this.#goTo(state)
  }

  redo(): void {
    const state = this.#future.at(-1)
    if (!state) return
    this.#past = [...this.#past, this.controller.state]
    this.#future = this.#future.slice(0, -1)
    this.#goTo(state)
  }

  #goTo(state: RichTextState): void {
    // Keeps #follow from filing the restored state as a new change, which would also empty the
    // future and leave nothing to redo.
    this.#isStepping = true
    this.controller.restore(state)
    this.#isStepping = false
    this.#changedAt = -Infinity
  }

  #follow(state: RichTextState, previous: RichTextState): void {
    if (this.#isStepping || (state.text === previous.text && state.attrs === previous.attrs)) return
    const isTyped = Math.abs(state.text.length - previous.text.length) === 1
    const now = Date.now()
    // Letters at 0, 500 and 1000 ms make one step; a change of style alone has a length difference
    // of 0 and so makes its own.
    if (!isTyped || now - this.#changedAt > pause) this.#past = [...this.#past, previous].slice(-mostSteps)
    this.#changedAt = isTyped ? now : -Infinity
    this.#future = []
  }
}
