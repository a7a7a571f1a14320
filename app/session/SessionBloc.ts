import {reloadUnasked} from '#/platform/closing'
import {connectivity} from '#/platform/connectivity'
import {crashReports} from '#/platform/crash-reports'
import {lifecycle} from '#/platform/lifecycle'
import {AppException, type SessionExpiredException} from '#/session/AppException'
import {classifySessionUser} from '#/session/AppRole'
import {GraphQLApiEndpoint} from '#/session/GraphQLApiEndpoint'
import {LogoutHooks} from '#/session/LogoutHooks'
import type {AuthOtpRequest} from '#/session/operations.generated'
import {PushTokenService} from '#/session/PushTokenService'
import {RealtimeService} from '#/session/RealtimeService'
import {SecureTokenStore} from '#/session/SecureTokenStore'
import {SessionCubit} from '#/session/SessionCubit'
import {type Membership, type SessionUser, type SignOutReason, userIdsOf} from '#/session/SessionState'
import {SessionStore, type SignInResult} from '#/session/SessionStore'
import {forgetUnsent, loadUnsent} from '#/session/unsentShelf'
import {withTimeLimit} from '#/session/withTimeLimit'
import {type Page, Router} from '#/shell/router/Router'
import {service} from '#/shell/service'
import {translate} from '#/shell/texts/translate'
import {StateHolder} from '#/state/StateHolder'
import {allSaved} from '#/state/unsavedChanges'

/** Loaded apart: the sign-in page does without it, and needs it as soon as somebody signs in. */
const fetchScopeLoader = () => import('#/session/SessionScopeLoader')

/** News of a new term or year, and of the user's own rights. */
const concernsScope = (category: string | undefined) => category === 'SCHEDULE' || category === 'ACCOUNT'

/**
 * Only the status may stand here. A method that waits for an answer compares this state with the earlier one: any
 * other value that changed would look like another session.
 */
interface SessionProgress {
  readonly status: 'initial' | 'unauthenticated' | 'loading' | 'authenticated' | 'switching' | 'signingOut'
}

/**
 * Signs in and out, and changes the school. `SessionCubit` says who is signed in and what they may do.
 *
 * A method that waits for the server compares the state with the one in which it asked: where they differ, somebody has
 * signed in or out or changed the school meanwhile, and the answer is dropped.
 */
export class SessionBloc extends StateHolder<SessionProgress> {
  protected override readonly comparesByValue = true
  /** Whether `SessionScopeLoader` has fetched the user's rights and the school's settings. */
  #scope: 'missing' | 'loading' | 'loaded' = 'missing'
  #scopeAskedAt = 0
  #scopeRetry: ReturnType<typeof setTimeout> | undefined
  #scopeNews: ReturnType<typeof setTimeout> | undefined
  #scopeFailures = 0
  /** The number of the last `#checkUser`: an answer to an earlier one counts for nothing. */
  #lastCheck = 0
  /** When the server was last asked for whom it acts, and when it last answered with the present user. */
  #userAskedAt = 0
  #userConfirmedAt = 0
  /** The page that was shown when the server was last asked for whom it acts. */
  #pageAskedOn: Page | undefined
  /** The question for whom the server acts, while changes wait for its answer. */
  #confirmation: Promise<boolean> | undefined

  constructor(
    private readonly store = service(SessionStore),
    private readonly tokens = service(SecureTokenStore),
    private readonly api = service(GraphQLApiEndpoint),
    private readonly session = service(SessionCubit),
    private readonly push = service(PushTokenService),
    private readonly realtime = service(RealtimeService),
    private readonly hooks = service(LogoutHooks),
    private readonly router = service(Router),
  ) {
    super({status: 'initial'})
    api.onSessionExpired = code => this.#expire(code)
    api.onForbidden = () => void this.renewScope(10_000)
    api.confirmSchool = isChange => this.#confirmSchool(isChange)
    this.own(session.listenToOtherWindows(() => this.#checkAgain()))
    this.own(tokens.listenToOtherWindows(token => this.#followOtherWindow(token)))
    this.own(lifecycle.listen(isInForeground => isInForeground && this.#checkAgain()))
    this.own(realtime.categories.listen(category => concernsScope(category) && this.#renewOnNews()))
    this.own(connectivity.listen(kind => kind !== 'none' && this.#checkAgain()))
    this.own(() => clearTimeout(this.#scopeRetry))
    this.own(() => clearTimeout(this.#scopeNews))
  }

  /** At start: the user is still signed in, also without a network. The server is asked meanwhile. */
  async restore(): Promise<void> {
    const {state} = this
    const [token] = await Promise.all([this.tokens.read(), loadUnsent()])
    if (this.state !== state) return
    const {isLeft} = this.session
    if (!token && !isLeft) {
      this.emit({status: 'unauthenticated'})
      return
    }
    this.session.restoreRoleContext()
    if (isLeft) {
      this.#signOutLocally()
      return
    }
    const {user, isSchoolUncertain} = this.session.state
    if (user && isSchoolUncertain) {
      this.api.settleSchool(() => this.store.switchActiveMembership(user.id))
    }
    if (user) {
      this.#activate()
      // Most likely the server still knows the same user: the rights and settings are fetched beside that question.
      this.#loadScope(user)
    }
    this.#checkUser()
  }

  /** Has a code sent to the phone, for `signInWithOtp`. */
  requestOtp(phone: string): Promise<AuthOtpRequest> {
    return this.store.requestOtp(phone)
  }

  /** `identifier` is an e-mail address or a phone number. */
  signIn(identifier: string, password: string): Promise<void> {
    return this.#signIn(() => this.store.signIn(identifier, password))
  }

  signInWithOtp(phone: string, code: string): Promise<void> {
    return this.#signIn(() => this.store.signInWithOtp(phone, code))
  }

  /** Rejects when the server refuses. What else keeps an account out is told by `signOutReason`. */
  async #signIn(ask: () => Promise<SignInResult>): Promise<void> {
    if (this.state.status !== 'initial' && this.state.status !== 'unauthenticated') return
    this.emit({status: 'loading'})
    fetchScopeLoader().catch(() => {})
    try {
      const {accessToken, user} = await ask()
      const outcome = classifySessionUser(user)
      if (outcome !== 'signedIn') {
        this.#signOutLocally(outcome)
        return
      }
      this.api.beginSession()
      this.tokens.write(accessToken)
      this.session.reset()
      this.#setUser(user)
      this.#activate()
    } catch (error) {
      this.emit({status: 'unauthenticated'})
      throw error
    }
  }

  /** From now on the session can be used, and the server's news come for its user. */
  #activate(): void {
    this.emit({status: 'authenticated'})
    this.push.start()
    this.realtime.start()
  }

  /** Takes over for whom the server acts, and forgets the data of another school. Resolves when all is known. */
  async #setUser(user: SessionUser, asked = Date.now()): Promise<void> {
    this.#userConfirmedAt = asked
    const {user: before, memberships, isSchoolUncertain} = this.session.state
    if (before && before.id !== user.id) {
      this.api.beginSession()
      this.hooks.run()
      const {contentRulesAccepted} = this.session
      this.session.reset({user, memberships})
      // The same person has agreed to the content rules in another school.
      if (contentRulesAccepted) this.session.markContentRulesAccepted()
    } else this.session.update(isSchoolUncertain ? {user, isSchoolUncertain: false} : {user})
    const isKnown =
      before?.id === user.id && before.role === user.role && before.is_school_owner === user.is_school_owner
    if (!isKnown) this.#scope = 'missing'
    crashReports.setTags({role: user.role, school_id: user.school_id ?? undefined})
    if (this.#scope === 'missing') await this.#loadScope(user)
  }

  async #loadScope(user: SessionUser): Promise<void> {
    const {session} = this.api
    this.#scope = 'loading'
    this.#scopeAskedAt = Date.now()
    const isCurrent = () => session === this.api.session
    try {
      const {SessionScopeLoader} = await fetchScopeLoader()
      await service(SessionScopeLoader).load(user)
      if (!isCurrent()) return
      this.#scope = 'loaded'
      this.#scopeFailures = 0
      this.session.update({scopeError: undefined})
    } catch (error) {
      if (!isCurrent()) return
      this.#scope = 'missing'
      this.#scheduleScopeRetry(error)
    }
  }

  /**
   * Loads the user's rights and the school's settings again, since others may have changed them. Pages that call this
   * often have the server asked every ten minutes at most; it tells by itself of a new term, year or role.
   */
  async renewScope(pause = 600_000): Promise<void> {
    const {user} = this.session.state
    if (!user || this.#scope !== 'loaded' || Date.now() - this.#scopeAskedAt < pause) return
    this.#scopeAskedAt = Date.now()
    const {SessionScopeLoader} = await fetchScopeLoader()
    // After a failure the rights and settings that are known stay until the next try.
    await service(SessionScopeLoader)
      .load(user)
      .catch(() => {})
  }

  /** The server tells of each change, and several may be made at once: one more load after the last is enough. */
  #renewOnNews(): void {
    clearTimeout(this.#scopeNews)
    this.#scopeNews = setTimeout(() => void this.renewScope(0), 1000)
  }

  /** Asks the server for whom it acts: the same person may have changed the school on another device. */
  async #checkUser(): Promise<void> {
    this.#cancelScopeRetry()
    const {state} = this
    const check = ++this.#lastCheck
    let error: unknown
    const isAnswered = await withTimeLimit(
      10,
      this.#refreshUser(() => this.#lastCheck === check),
    ).catch(failure => {
      error = failure
      return false
    })
    if (isAnswered || this.state !== state || this.#lastCheck !== check) return
    if (state.status !== 'authenticated') this.emit({status: 'unauthenticated'})
    else if (this.#scope === 'missing') this.#scheduleScopeRetry(error)
  }

  /** Changes to the user and school that the server names; false when it names none. */
  async #refreshUser(isWanted = () => true): Promise<boolean> {
    const {state} = this
    const asked = Date.now()
    this.#userAskedAt = asked
    this.#pageAskedOn = this.router.current
    const user = await this.store.fetchCurrentUser()
    if (!user || this.state !== state || !isWanted()) return false
    const outcome = classifySessionUser(user)
    if (outcome === 'signedIn') {
      const before = this.session.state.user
      this.#setUser(user, asked)
      // The server's news come for one user.
      if (before?.id !== user.id) this.#activate()
    } else this.#signOutLocally(outcome)
    return true
  }

  /**
   * Somebody who works in several schools may have gone to another one in a second window or on a phone, and the server
   * would make changes there. So the server is asked before each change, and once for each page that only shows
   * something. Somebody with one school may have got a second.
   */
  async #confirmSchool(isChange: boolean): Promise<void> {
    if (this.state.status !== 'authenticated') return
    const hasSeveral = this.session.state.memberships.length > 1
    const isAMinuteAgo = (time: number) => Date.now() - time > 60_000
    if (isChange) {
      // The other window may have been closed in the middle of its change of school.
      const forget = () => this.session.update({isSchoolUncertain: false})
      await withTimeLimit(20, this.session.whenSettledElsewhere()).catch(forget)
      if (hasSeveral || isAMinuteAgo(this.#userConfirmedAt)) {
        // Changes that go out together wait for one answer.
        this.#confirmation ??= this.#refreshUser().finally(() => {
          this.#confirmation = undefined
        })
        await this.#confirmation
      }
    } else if (hasSeveral && (this.router.current !== this.#pageAskedOn || isAMinuteAgo(this.#userAskedAt))) {
      this.#checkUser()
    }
  }

  /** Asks at once for the parts whose failure `scopeError` holds. */
  retryScope(): Promise<void> {
    this.session.update({scopeError: undefined})
    return this.#checkUser()
  }

  #scheduleScopeRetry(error: unknown): void {
    this.session.update({scopeError: error ?? new Error('The server does not know who is signed in')})
    // Without a network several questions fail at once.
    if (this.#scopeRetry !== undefined) return
    const seconds = Math.min(15 * 2 ** Math.min(this.#scopeFailures++, 5), 300)
    this.#scopeRetry = setTimeout(() => {
      this.#scopeRetry = undefined
      this.#checkAgain()
    }, seconds * 1000)
  }

  #cancelScopeRetry(): void {
    clearTimeout(this.#scopeRetry)
    this.#scopeRetry = undefined
  }

  /** Asks the server for the present user, unless the session is just being changed or left. */
  #checkAgain(): void {
    if (this.state.status === 'authenticated') {
      this.#checkUser().then(() => this.renewScope())
    }
    // A phone may start the program while it is locked, and then does not let the token be read.
    if (this.state.status === 'unauthenticated') this.restore()
  }

  /** Resolves once the program acts for the other school; rejects when it stays with this one. */
  async switchMembership({user_id}: Membership): Promise<void> {
    if (this.state.status !== 'authenticated') return
    this.emit({status: 'switching'})
    const {state} = this
    const {user: before} = this.session.state
    await this.#finishChanges()
    if (this.state !== state) return
    this.session.update({isSchoolUncertain: true})
    const change = async () => {
      const user = await this.store.switchActiveMembership(user_id)
      if (classifySessionUser(user) === 'signedIn') return user
      throw new AppException(translate('Something went wrong'))
    }
    // The server may have changed the school although its answer was lost.
    const undo = async () => before && this.store.switchActiveMembership(before.id)
    try {
      const user = await this.api.changeSchool(change, undo)
      if (this.state !== state) return
      await withTimeLimit(15, this.#setUser(user)).catch(() => {})
      if (this.state !== state) return
      this.#activate()
      // A window that was opened meanwhile may have gone back to the school before.
      this.#checkUser()
    } catch (error) {
      if (this.state === state) {
        this.emit({status: 'authenticated'})
        this.#checkUser()
      }
      throw error
    }
  }

  async logout(): Promise<void> {
    if (this.state.status !== 'authenticated') return
    // The window may be closed before the server answers: the next start, and every other window, signs out too.
    this.session.markLeft()
    this.tokens.leave()
    const state = await this.#prepareToLeave()
    if (!state) return
    await withTimeLimit(5, this.store.logout()).catch(() => {})
    if (this.state === state) this.#signOutLocally()
  }

  /** Ends the account's sessions on all devices. Rejects, and keeps this one, when the server refuses. */
  logoutAll(): Promise<void> {
    return this.#leaveAfter(() => this.store.logoutAll())
  }

  /** Rejects, and keeps the session, when the server refuses. */
  deleteAccount(): Promise<void> {
    return this.#leaveAfter(() => this.store.deactivateAccount(), 'ACCOUNT_DELETED')
  }

  async #leaveAfter(action: () => Promise<void>, reason?: SignOutReason): Promise<void> {
    // Should this window be closed now, the next start still finds the session, or that it is over.
    const state = await this.#prepareToLeave()
    if (!state) return
    try {
      await action()
      if (this.state === state) this.#signOutLocally(reason)
    } catch (error) {
      if (this.state === state) this.#activate()
      throw error
    }
  }

  /** The device gets no more messages for this user. Undefined when there is no session to leave. */
  async #prepareToLeave(): Promise<SessionProgress | undefined> {
    if (this.state.status !== 'authenticated') return undefined
    this.emit({status: 'signingOut'})
    const {state} = this
    this.push.stop()
    this.realtime.stop()
    await this.#finishChanges()
    await withTimeLimit(5, this.push.deleteToken()).catch(() => {})
    return this.state === state ? state : undefined
  }

  /** What the user has just changed still reaches the school; they are told when it does not. */
  async #finishChanges(): Promise<void> {
    await withTimeLimit(10, allSaved()).catch(() => {
      StateHolder.onChangeFailed(new AppException(translate('Your last changes may not have been saved')))
    })
  }

  #expire(code: SessionExpiredException['code']): void {
    if (this.state.status === 'loading') return
    this.#signOutLocally(this.state.status === 'signingOut' ? undefined : (code ?? 'expired'))
  }

  /**
   * Another window has a new session, or none: this one starts anew. Where the session has only expired, both keep what
   * is typed for when the user is back.
   */
  #followOtherWindow(token: string | undefined): void {
    const {status} = this.state
    if (token === '') {
      if (status === 'unauthenticated') return
      this.tokens.takeOver(token)
      this.#expire(undefined)
    } else if (token && status === 'unauthenticated') {
      this.tokens.takeOver(token)
      this.restore()
    } else {
      // A sign-out that is still under way here must not end the new session.
      this.emit({status: 'initial'})
      reloadUnasked()
    }
  }

  /** The end of a session, in one step: the next one finds nothing of it. */
  #signOutLocally(reason?: SignOutReason): void {
    const userIds = userIdsOf(this.session.state)
    this.#cancelScopeRetry()
    this.#scopeFailures = 0
    this.#scope = 'missing'
    this.push.stop()
    this.realtime.stop()
    this.api.beginSession()
    const hasLeft = !reason || reason === 'ACCOUNT_DELETED' || reason === 'ACCOUNT_DEACTIVATED'
    if (hasLeft) this.tokens.clear()
    else this.tokens.expire()
    this.emit({status: 'unauthenticated'})
    this.session.reset({signOutReason: reason})
    this.hooks.run()
    // After a session that ran out its user finds again what they typed. Somebody who signs out, or works here no more,
    // leaves nothing to the next user of the device.
    if (hasLeft) forgetUnsent(userIds, this.session)
    crashReports.setTags({role: undefined, school_id: undefined})
  }
}
