import {withTimeLimit} from '#/session/withTimeLimit'

/** In seconds: a request that hangs holds up the next one no longer. */
const patience = 4

/**
 * For what many want at the same time: out of a dead zone a driver comes with forty children, whose changes all show in
 * one list. Whoever asks while it is on its way shares the next request with the others.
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
