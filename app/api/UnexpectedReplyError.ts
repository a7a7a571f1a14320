/**
 * The server answered with something else than was asked for. The message names the operation, the place and
 * what should stand there, never what did: that may be private.
 */
export class UnexpectedReplyError extends Error {
  override readonly name = 'UnexpectedReplyError'
}
