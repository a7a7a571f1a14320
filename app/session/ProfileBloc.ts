import type {AuthSessionsMine} from '#/session/operations.generated'
import {SessionBloc} from '#/session/SessionBloc'
import type {SessionUser} from '#/session/SessionState'
import {SessionStore} from '#/session/SessionStore'
import {service} from '#/shell/service'
import {LoadingHolder} from '#/state/LoadingHolder'

interface ProfileState {
  readonly user: SessionUser | undefined
  readonly sessions: readonly AuthSessionsMine[]
}

/** The signed-in person's own account, as the server knows it. */
export class ProfileBloc extends LoadingHolder<ProfileState> {
  constructor(
    private readonly store = service(SessionStore),
    private readonly session = service(SessionBloc),
  ) {
    super({user: undefined, sessions: []})
  }

  loadProfile(): Promise<void> {
    return this.load('user', () => this.store.fetchCurrentUser())
  }

  /** Every device on which the account is signed in. */
  loadSessions(): Promise<void> {
    return this.load('sessions', () => this.store.listSessions())
  }

  /** Signs the account out on all of them, this one too. */
  logoutAll(): Promise<void> {
    // No `change`: signing out waits for all changes, and would wait for itself.
    return this.session.logoutAll()
  }
}
