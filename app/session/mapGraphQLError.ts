import {
  ApiException,
  type AppException,
  expectedCodes,
  RateLimitedException,
  SessionExpiredException,
} from '#/session/AppException'
import {addBackendBreadcrumb, reportError} from '#/shell/crashReporting'
import {service} from '#/shell/service'
import {LanguageCubit} from '#/shell/texts/LanguageCubit'
import type {TextKey} from '#/shell/texts/Texts'
import {translate} from '#/shell/texts/translate'

/** One refusal, as the server words it. Any field may be missing, or hold something else. */
export interface GraphQLError {
  readonly message?: unknown
  readonly extensions?: {readonly code?: unknown; readonly status?: unknown; readonly errors?: unknown}
}

interface Detail {
  readonly code?: unknown
  readonly field?: unknown
  readonly message?: unknown
  readonly retry_after_seconds?: unknown
}

/** Whether a request without a usable answer may have reached the server. */
type LinkFailureKind = 'connectionNeverEstablished' | 'mayHaveReachedServer'

export class LinkFailure extends Error {
  constructor(
    readonly kind: LinkFailureKind,
    message: string,
    /** The HTTP status, when there was an answer. */
    readonly status?: number,
  ) {
    super(message)
  }
}

/** The server answered with a refusal. */
export class ServerRefusal extends Error {
  constructor(readonly errors: readonly GraphQLError[]) {
    super(errors.map(({message}) => message).join('; '))
  }
}

export interface Occasion {
  readonly operation: string
  readonly isChange: boolean
  /** Something was deleted a moment ago: pages may still ask for it. */
  readonly isAfterDeletion: boolean
}

/** What the program throws for a request that came to nothing, in words for the user. */
export function mapGraphQLError(failure: LinkFailure | ServerRefusal, occasion: Occasion): AppException {
  return failure instanceof LinkFailure ? mapLinkFailure(failure, occasion) : mapRefusal(failure, occasion)
}

function mapLinkFailure(failure: LinkFailure, {operation, isChange}: Occasion): ApiException {
  const {kind, status} = failure
  const mayHaveArrived = isChange && kind !== 'connectionNeverEstablished'
  // No answer came, or a gateway says that it got none from the server.
  if (status === undefined || (status >= 502 && status <= 504)) {
    reportError(new ApiException(failure.message, {isNetwork: true}), 'GraphQL.transport', {operation})
    return new ApiException(translate('Check your internet connection'), {isNetwork: true, mayHaveArrived})
  }
  reportError(failure, 'GraphQL.link', {operation})
  return new ApiException(translate('Server error, please try later'), {mayHaveArrived})
}

function mapRefusal({errors}: ServerRefusal, occasion: Occasion): AppException {
  for (const error of errors) {
    if (isAccountDeactivated(error)) {
      return new SessionExpiredException(messageOf(error, occasion), 'ACCOUNT_DEACTIVATED')
    }
    if (isTokenProblem(error)) {
      return new SessionExpiredException(translate('Session expired, please log in again'))
    }
  }
  const [first] = errors
  if (!first) return new ApiException(translate('Unexpected error, please try again'))
  const [detail = {}] = detailsOf(first)
  const message = errors.map(error => messageOf(error, occasion)).join('\n')
  const fieldErrors = fieldErrorsOf(first)
  const code = errorCodeOf(first)
  const detailCode = textOf(detail.code) || undefined
  if (code === 'TOO_MANY_REQUESTS') {
    const seconds = detail.retry_after_seconds
    const retryAfter = typeof seconds === 'number' ? Math.trunc(seconds) : undefined
    return new RateLimitedException(message, detailCode, retryAfter, {fieldErrors})
  }
  return new ApiException(message, {
    fieldErrors,
    serverMessage: textOf(first.message),
    code,
    detailCode,
    isForeseen: isForeseen(first, occasion),
  })
}

const textOf = (value: unknown) => (typeof value === 'string' ? value.trim() : '')

function detailsOf({extensions}: GraphQLError): readonly Detail[] {
  const details = extensions?.errors
  return Array.isArray(details) ? details.filter(detail => typeof detail === 'object' && detail !== null) : []
}

function errorCodeOf({message, extensions}: GraphQLError): string | undefined {
  const code = textOf(extensions?.code) || undefined
  if (code !== 'FORBIDDEN') return code
  if (textOf(message) === 'FEATURE_NOT_ENABLED') return 'FEATURE_NOT_ENABLED'
  return textOf(message).toLowerCase().includes('already been') ? 'CONFLICT' : code
}

const fieldOf = ({field}: Detail) => (textOf(field) === 'unknown' ? '' : textOf(field))

function fieldErrorsOf(error: GraphQLError): {readonly [field: string]: string} {
  const entries = detailsOf(error).map(detail => [fieldOf(detail), textOf(detail.message)])
  return Object.fromEntries(entries.filter(([field, message]) => field && message))
}

const isAccountDeactivated = (error: GraphQLError) =>
  detailsOf(error).some(({code, field}) => code === 'ACCOUNT_DEACTIVATED' && field === 'auth')

const isTokenProblem = (error: GraphQLError) =>
  ['UNAUTHENTICATED', 'TOKEN_EXPIRED'].includes(textOf(error.extensions?.code)) ||
  detailsOf(error).some(({code}) => code === 'TOKEN_INVALID' || code === 'TOKEN_EXPIRED')

const mayBeMissing = ['AnnouncementGet', 'AnnouncementSeen', 'AnnouncementReplyList']

const peopleWhoMayBeGone = [
  'BusTrip.started_by',
  'BusStudentTripEvent.student',
  'TuitionPayment.recorded_by',
] as const

/** A field that the schema never leaves empty, though the person in it may have been deleted. */
export type PersonWhoMayBeGone = (typeof peopleWhoMayBeGone)[number]

/** Whether this refusal is part of the ordinary course of things although its code does not say so. */
function isForeseen(error: GraphQLError, {operation, isAfterDeletion}: Occasion): boolean {
  const code = errorCodeOf(error)
  const message = textOf(error.message)
  const words = message.toLowerCase()
  if (code === 'NOT_FOUND') return isAfterDeletion || mayBeMissing.includes(operation)
  if (code !== 'FORBIDDEN')
    return peopleWhoMayBeGone.some(person => message.includes(`non-nullable field ${person}`))
  return (
    (isAfterDeletion && words.includes('not found')) ||
    operation === 'AnnouncementAudiencePreview' ||
    words.includes('cannot send school-wide') ||
    words.includes('scope does not cover')
  )
}

const usualWords: {readonly [codeOrStatus: string]: TextKey} = {
  403: 'Forbidden',
  404: 'The requested item was not found',
  409: 'This item already exists',
  FORBIDDEN: 'Forbidden',
  NOT_FOUND: 'The requested item was not found',
  CONFLICT: 'This item already exists',
  BAD_USER_INPUT: 'Please check your input and try again',
  BAD_REQUEST: 'Please check your input and try again',
  VALIDATION_ERROR: 'Please check your input and try again',
}

const plainWords: {readonly [code: string]: TextKey} = {
  UNAUTHENTICATED: 'Session expired, please log in again',
  TOKEN_EXPIRED: 'Session expired, please log in again',
  INTERNAL_SERVER_ERROR: 'Internal server error',
  FEATURE_NOT_ENABLED: 'This feature is not enabled for your school',
}

/** The line for the user: the server's own where it can be read, else ours. Leaves a trace of the refusal. */
function messageOf(error: GraphQLError, occasion: Occasion): string {
  const code = errorCodeOf(error)
  const message = textOf(error.message)
  record(message, code, isForeseen(error, occasion), occasion.operation)

  const details = detailsOf(error).filter(detail => textOf(detail.message))
  const lines = details.map(detail => {
    const field = details.length > 1 && fieldOf(detail)
    return field ? `${field}: ${textOf(detail.message)}` : textOf(detail.message)
  })
  const detailed = lines.join('\n')
  if (detailed && fitsLanguage(detailed)) return detailed

  const plain = plainWords[message === 'FEATURE_NOT_ENABLED' ? message : (code ?? '')]
  if (plain) return translate(plain)
  const isTechnical = /^(Variable "\$|Cannot )|\n/.test(message)
  if (message && !isTechnical && fitsLanguage(message)) return message
  const usual = usualWords[String(error.extensions?.status)] ?? usualWords[code ?? '']
  return translate(usual ?? 'Something went wrong')
}

function record(message: string, code: string | undefined, isForeseen: boolean, operation: string): void {
  if (!message) return
  const line = `[${code ?? 'NO_CODE'}] ${message}`
  if (isForeseen || expectedCodes.includes(code)) addBackendBreadcrumb(line, 'GraphQL.error', operation)
  else reportError(new Error(line), 'GraphQL.error', {operation})
}

/** An Arabic page does not show the server's English. */
const fitsLanguage = (text: string) =>
  service(LanguageCubit).state.language !== 'ar' || /[\u0600-\u06FF]/.test(text)
