/**
 * For requests that are repeated often: an answer is taken unless one to a later request has been. Unlike dropping all
 * but the last answer, this shows news also while one request follows on another.
 */
export class AnswerOrder {
  #asked = 0
  #taken = 0

  /** Call it with each request; the returned function says whether to take its answer. */
  ask(): () => boolean {
    const question = ++this.#asked
    return () => {
      if (question <= this.#taken) return false
      this.#taken = question
      return true
    }
  }

  /** Newer data has come in another way: answers to all earlier requests are old. */
  overtake(): void {
    this.#taken = ++this.#asked
  }
}
