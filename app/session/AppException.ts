interface FailureDetails {
  /** The server's message for a form's field, by the field's name. */
  readonly fieldErrors?: {readonly [field: string]: string}
  /** The connection is lost or cannot be had. */
  readonly isNetwork?: boolean
  /** A change that the server may have made all the same: what it touches is to be loaded again. */
  readonly mayHaveArrived?: boolean
}

/** An ordinary failure, such as a refusal or no network. Its message is ready to be shown. */
export class AppException extends Error {
  readonly fieldErrors: {readonly [field: string]: string}
  readonly isNetwork: boolean
  readonly mayHaveArrived: boolean

  constructor(message: string, details: FailureDetails = {}) {
    super(message)
    this.fieldErrors = details.fieldErrors ?? {}
    this.isNetwork = details.isNetwork ?? false
    this.mayHaveArrived = details.mayHaveArrived ?? false
  }

  /** Such a failure leaves a line in the next crash report, and makes none of its own. */
  get isExpected(): boolean {
    return true
  }
}

interface ServerAnswer extends FailureDetails {
  /** As the server wrote it. */
  readonly serverMessage?: string | undefined
  readonly code?: string | undefined
  /** The closer reason, such as OTP_EXPIRED. */
  readonly detailCode?: string | undefined
  /** The refusal belongs to the ordinary course of things here, whatever its code. */
  readonly isForeseen?: boolean
}

export const expectedCodes: readonly (string | undefined)[] = [
  'VALIDATION_ERROR',
  'BAD_USER_INPUT',
  'BAD_REQUEST',
  'CONFLICT',
  'TOO_MANY_REQUESTS',
  'UNAUTHENTICATED',
  'TOKEN_EXPIRED',
  'FEATURE_NOT_ENABLED',
]

/** A request that the server turned down, or that never came through. */
export class ApiException extends AppException {
  readonly serverMessage: string | undefined
  readonly code: string | undefined
  readonly detailCode: string | undefined
  readonly #isForeseen: boolean

  constructor(message: string, answer: ServerAnswer = {}) {
    super(message, answer)
    this.serverMessage = answer.serverMessage
    this.code = answer.code
    this.detailCode = answer.detailCode
    this.#isForeseen = answer.isForeseen ?? false
  }

  override get isExpected(): boolean {
    return this.#isForeseen || expectedCodes.includes(this.code)
  }

  get isNotFound(): boolean {
    return this.code === 'NOT_FOUND'
  }
}

/** Too many requests; the server may say for how long to wait. */
export class RateLimitedException extends AppException {
  constructor(
    message: string,
    readonly code: string | undefined,
    readonly retryAfterSeconds: number | undefined,
    details?: FailureDetails,
  ) {
    super(message, details)
  }
}

/** The session that the request belonged to is over. */
export class SessionExpiredException extends AppException {
  constructor(
    message: string,
    readonly code?: 'ACCOUNT_DEACTIVATED',
  ) {
    super(message)
  }
}

/** The invited person works at this school already. */
export class AlreadyStaffException extends AppException {
  constructor() {
    super('staff_already_in_school')
  }
}

export const mayHaveArrived = (error: unknown): boolean =>
  error instanceof AppException && error.mayHaveArrived

/**
 * Whether the school may have what was sent although sending it failed. A browser repeats a request whose connection
 * broke, and the second one is refused for what the first one has made.
 */
export const leavesDoubt = (error: unknown): boolean =>
  mayHaveArrived(error) || (error instanceof ApiException && error.code === 'CONFLICT')

/** Whether the server has refused the request, rather than not having got it: sending it again would not help. */
export const isRefusal = (error: unknown): boolean =>
  error instanceof ApiException && error.code !== undefined

/** The word by which a screen tells one refusal from another. */
export function failureCodeOf(error: unknown): string | undefined {
  if (error instanceof ApiException) return error.detailCode
  if (error instanceof RateLimitedException || error instanceof SessionExpiredException) return error.code
  return undefined
}
