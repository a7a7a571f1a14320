import {ApiException} from '#/session/AppException'
import type {AuthFields, UserFields} from '#/session/fragments.generated'
import {GraphQLApiEndpoint} from '#/session/GraphQLApiEndpoint'
import {
  type AuthOtpRequest,
  type AuthSessionsMine,
  authActiveMembershipSwitch,
  authLogin,
  authLogout,
  authLogoutAll,
  authOtpLogin,
  authOtpRequest,
  authSessionsMine,
  userDeactivate,
  userMine,
} from '#/session/operations.generated'
import {toAsciiDigits} from '#/session/phone'
import {SecureTokenStore} from '#/session/SecureTokenStore'
import type {SessionUser} from '#/session/SessionState'
import {service} from '#/shell/service'
import {translate} from '#/shell/texts/translate'

export interface SignInResult {
  readonly accessToken: string
  readonly user: SessionUser
}

/** The account on the server: signing in and out, its sessions, and the school it works in. */
export class SessionStore {
  constructor(
    private readonly api = service(GraphQLApiEndpoint),
    private readonly tokens = service(SecureTokenStore),
  ) {}

  /** `identifier` is an e-mail address or a phone number. */
  async signIn(identifier: string, password: string): Promise<SignInResult> {
    // The school service knows phone numbers in Western digits, whatever the keyboard writes.
    const account = identifier.includes('@') ? {email: identifier} : {phone: toAsciiDigits(identifier)}
    const input = {...account, password}
    return signedIn(await this.api.graphQLCall(authLogin, {input}, {withoutToken: true}))
  }

  async signInWithOtp(phone: string, code: string): Promise<SignInResult> {
    return signedIn(await this.api.graphQLCall(authOtpLogin, {input: {code, phone}}, {withoutToken: true}))
  }

  /** Has a code sent to the phone. */
  requestOtp(phone: string): Promise<AuthOtpRequest> {
    return this.api.graphQLCall(authOtpRequest, {input: {phone}}, {withoutToken: true})
  }

  /** For whom the server acts; undefined without a token, or when it does not say. */
  async fetchCurrentUser(): Promise<SessionUser | undefined> {
    if (!(await this.tokens.read())) return undefined
    const user = await this.api.runGraphQLQuery(userMine)
    return user ? sessionUserFromUserFields(user, user.auth) : undefined
  }

  /** Has the server act for another school of the same person, under the user id that they have there. */
  async switchActiveMembership(userId: string): Promise<SessionUser> {
    const user = await this.api.graphQLCall(authActiveMembershipSwitch, {user_id: userId}, {atOnce: true})
    return sessionUserFromUserFields(user, user.auth)
  }

  listSessions(): Promise<readonly AuthSessionsMine[]> {
    return this.api.runGraphQLQuery(authSessionsMine)
  }

  async logout(): Promise<void> {
    await this.api.graphQLCall(authLogout, undefined, {atOnce: true})
  }

  async logoutAll(): Promise<void> {
    await this.api.runGraphQLMutation(authLogoutAll)
  }

  async deactivateAccount(): Promise<void> {
    await this.api.runGraphQLMutation(userDeactivate)
  }
}

interface SignInReply {
  readonly access_token: string
  readonly auth: AuthFields
  readonly user: UserFields | null
}

function signedIn({access_token, auth, user}: SignInReply): SignInResult {
  if (!user) throw new ApiException(translate('ACCOUNT_HAS_NO_MEMBERSHIP'), {isForeseen: true})
  return {accessToken: access_token, user: sessionUserFromUserFields(user, auth)}
}

const sessionUserFromUserFields = (user: UserFields, auth: Partial<AuthFields> | null): SessionUser => ({
  ...user,
  account_id: auth?.id ?? user.id,
  email: auth?.email ?? null,
  phone: auth?.phone ?? null,
  content_rules_accepted_at: auth?.content_rules_accepted_at ?? null,
})
