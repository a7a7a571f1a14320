/**
 * Keeps answers that come in any order from going back in time: each is taken unless a newer one has been.
 * Unlike dropping all but the last, something new is shown also while one question follows on another.
 */
export class AnswerOrder {
  #asked = 0
  #taken = 0

  /** Call it when asking; what it returns says, when the answer is there, whether to take it. */
  ask(): () => boolean {
    const question = ++this.#asked
    return () => {
      if (question <= this.#taken) return false
      this.#taken = question
      return true
    }
  }

  /** Something was learned in another way: answers to all that was asked before are old news. */
  overtake(): void {
    this.#taken = ++this.#asked
  }
}
