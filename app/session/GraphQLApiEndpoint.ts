import type {Mutation, Operation, Query} from '#/api/Operation'
import {readReply} from '#/api/readReply'
import {shapeOf} from '#/api/shapeOf'
import {writeDocument} from '#/api/writeDocument'
import {writeVariables} from '#/api/writeVariables'
import {connectivity} from '#/platform/connectivity'
import {crashReports} from '#/platform/crash-reports'
import {ApiException, type AppException, SessionExpiredException} from '#/session/AppException'
import {ClientMetadataService} from '#/session/ClientMetadataService'
import {fetchText, NoAnswerException, parseWhole, type TextAnswer} from '#/session/fetchText'
import {type GraphQLError, LinkFailure, mapGraphQLError, ServerRefusal} from '#/session/mapGraphQLError'
import {maskVariables} from '#/session/maskVariables'
import {SecureTokenStore} from '#/session/SecureTokenStore'
import {setSchoolClock} from '#/session/schoolNow'
import {reportError} from '#/shell/crashReporting'
import {service} from '#/shell/service'
import {settings} from '#/shell/settings'
import {translate} from '#/shell/texts/translate'
import {Signal} from '#/state/Signal'

/** In seconds: an answer that keeps coming may take longer. */
const longestSilence = 20
const pauseBeforeRetry = 200
const deletionGrace = 30_000

interface Manner {
  /** A stale token must not stand in the way of signing in. */
  readonly withoutToken?: boolean
  /** Part of finding out for which school the server acts: `confirmSchool` does not hold it up. */
  readonly atOnce?: boolean
}

/** The arguments after the operation: none where it takes no variables. */
type Arguments<Variables> = Variables extends void ? [] : [variables: Variables]

/**
 * Every request's way to the school's server, and back: the value that the operation asked for, or an
 * `AppException` with words for the user.
 */
export class GraphQLApiEndpoint {
  /** Called when the server no longer accepts the present session. */
  onSessionExpired: (code: SessionExpiredException['code']) => void = () => {}
  /**
   * Called when the server does not let its user see something: somebody may have changed what they may do. A refused
   * change leaves them alone with what they have entered, which is still there to be read.
   */
  onForbidden: () => void = () => {}
  /**
   * Called before each request. A change waits for it, and goes out only when the session is still the same then:
   * the one school that the user sees is the one for which the server acts.
   */
  confirmSchool: (isChange: boolean) => Promise<void> = async () => {}

  /** The name of each change that has been sent, once it is over: well, or not. */
  readonly changes = new Signal<string>()

  #session = 0
  #whenSettled: () => Promise<unknown> = async () => {}
  #lastDestructiveMutationAt = Number.NEGATIVE_INFINITY

  constructor(
    private readonly tokens = service(SecureTokenStore),
    private readonly client = service(ClientMetadataService),
  ) {}

  runGraphQLQuery<Reply, Variables>(
    operation: Query<Reply, Variables>,
    ...[variables]: Arguments<Variables>
  ): Promise<Reply> {
    return this.graphQLCall(operation, variables as Variables)
  }

  async runGraphQLMutation<Reply, Variables>(
    operation: Mutation<Reply, Variables>,
    ...[variables]: Arguments<Variables>
  ): Promise<Reply> {
    try {
      return await this.graphQLCall(operation, variables as Variables)
    } finally {
      this.changes.emit(operation.name)
    }
  }

  /** Which session the program is in. It changes with every sign-in, sign-out and change of school. */
  get session(): number {
    return this.#session
  }

  /** From now on answers to earlier requests are dropped: they belong to another user or school. */
  beginSession(): void {
    this.#session++
    this.#whenSettled = async () => {}
  }

  /**
   * Changes the school for which the server acts. Until that has succeeded, or else has been undone for
   * certain, no other request goes out.
   */
  changeSchool<Result>(change: () => Promise<Result>, undo: () => Promise<unknown>): Promise<Result> {
    const changed = change()
    this.settleSchool(() => changed.catch(undo))
    return changed
  }

  /** No request goes out before `settle` has made certain for which school the server acts. */
  settleSchool(settle: () => Promise<unknown>): void {
    let settled: Promise<unknown> | undefined
    this.#whenSettled = () => {
      settled ??= settle().catch(error => {
        // After a refusal nothing is gained by asking again.
        if (error instanceof ApiException && error.code) return
        settled = undefined
        throw error
      })
      return settled
    }
  }

  async graphQLCall<Reply, Variables>(
    operation: Operation<Reply, Variables>,
    variables: Variables,
    {withoutToken = false, atOnce = false}: Manner = {},
  ): Promise<Reply> {
    const session = this.#session
    if (!atOnce) {
      const isChange = operation.kind === 'mutation'
      const confirmed = this.confirmSchool(isChange)
      if (isChange) await confirmed
      await this.#whenSettled()
    }
    const token = withoutToken ? undefined : await this.tokens.read()
    const body = JSON.stringify({
      operationName: operation.name,
      query: writeDocument(operation),
      variables: writeVariables(operation, variables),
    })
    const isCurrent = () => !token || session === this.#session
    const started = Date.now()
    for (let attempts = 1; isCurrent(); attempts++) {
      try {
        const reply = readReply(operation, await this.#post(body, token))
        leaveTrail(operation.name, started)
        if (!isCurrent()) break
        if (isDestructive(operation)) this.#lastDestructiveMutationAt = Date.now()
        return reply
      } catch (failure) {
        leaveTrail(operation.name, started, failure)
        if (!isCurrent()) break
        if (attempts === 2 || !isSafeToRepeat(operation, failure)) {
          const masked = maskVariables(variables, shapeOf(operation.variables))
          const details = {variables: masked, attempts, duration_ms: Date.now() - started}
          const explained = this.#explain(failure, operation, details)
          if (token && explained instanceof SessionExpiredException) this.onSessionExpired(explained.code)
          const isForbidden = explained instanceof ApiException && explained.code === 'FORBIDDEN'
          if (isForbidden && operation.kind === 'query') this.onForbidden()
          throw explained
        }
        await new Promise(resolve => setTimeout(resolve, pauseBeforeRetry))
      }
    }
    // The request was sent for a user or a school that the program has left: its answer must not be used.
    throw new SessionExpiredException(translate('Something went wrong'))
  }

  /** One attempt: the reply's data. */
  async #post(body: string, token: string | undefined): Promise<unknown> {
    const isOffline = connectivity.kind === 'none'
    const request = {
      method: 'POST',
      headers: {
        ...(await this.client.buildHeaders()),
        'Content-Type': 'application/json',
        Accept: 'application/json',
        ...(token && {Authorization: `Bearer ${token}`}),
      },
      body,
    }
    try {
      const asked = Date.now()
      const answer = await fetchText(`${settings.apiUrl}/graphql`, request, longestSilence)
      setSchoolClock(answer.date, asked)
      return readData(answer)
    } catch (error) {
      if (!(error instanceof NoAnswerException)) throw error
      const kind = isOffline || error.neverLeft ? 'connectionNeverEstablished' : 'mayHaveReachedServer'
      throw new LinkFailure(kind, String(error.reason))
    }
  }

  #explain(
    failure: unknown,
    {name: operation, kind}: Operation<unknown, never>,
    details: {readonly [name: string]: unknown},
  ): AppException {
    const isChange = kind === 'mutation'
    if (failure instanceof LinkFailure || failure instanceof ServerRefusal) {
      const isAfterDeletion = Date.now() - this.#lastDestructiveMutationAt < deletionGrace
      return mapGraphQLError(failure, {operation, isChange, isAfterDeletion})
    }
    reportError(failure, 'GraphQLHelper', {operation, details})
    // An answer came, though it cannot be read: the change may have been made.
    return new ApiException(translate('Something went wrong'), {mayHaveArrived: isChange})
  }
}

function leaveTrail(message: string, started: number, failure?: unknown): void {
  const error = failure === undefined ? {} : {error: String(failure)}
  crashReports.addBreadcrumb({
    message,
    category: 'graphql',
    level: failure === undefined ? 'info' : 'warning',
    data: {duration_ms: Date.now() - started, ...error},
  })
}

interface ServerReply {
  readonly data?: unknown
  readonly errors?: readonly GraphQLError[]
}

function readData({status, body}: TextAnswer): unknown {
  if (status >= 300) {
    throw new LinkFailure('mayHaveReachedServer', `HTTP status ${status}: ${body.slice(0, 300)}`, status)
  }
  const reply = parseWhole(body) as ServerReply | null
  if (reply?.errors?.length) throw new ServerRefusal(reply.errors)
  if (!reply?.data) throw new LinkFailure('mayHaveReachedServer', 'The reply holds nothing', status)
  return reply.data
}

const isDestructive = ({kind, name}: Operation<unknown, never>) =>
  kind === 'mutation' && /(Delete|Remove|Revoke|Deactivate)$/.test(name)

/** A query may always go out again; a change only when the first attempt cannot have reached the server. */
const isSafeToRepeat = ({kind}: Operation<unknown, never>, failure: unknown) =>
  failure instanceof LinkFailure &&
  (failure.kind === 'connectionNeverEstablished' ||
    (failure.kind === 'mayHaveReachedServer' && kind === 'query'))
