import {withTimeLimit} from '#/session/withTimeLimit'

/** In seconds: a request that hangs holds up the next one no longer. */
const patience = 4

/**
 * For forty children who are recorded on the way out of a dead zone, and whose changes all show in one list: those
 * recorded while the list is being loaded share the next request. Unlike with `oneAtATime`, each awaits an answer that
 * was asked for after its own change.
 */
export function sharedRequest<Answer>(request: () => Promise<Answer>): () => Promise<Answer> {
  let last: Promise<unknown> = Promise.resolve()
  let next: Promise<Answer> | undefined
  return () => {
    next ??= last.then(() => {
      next = undefined
      const answer = request()
      last = withTimeLimit(patience, answer).catch(() => {})
      return answer
    })
    return next
  }
}
