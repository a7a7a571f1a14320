import {randomBytes, randomUUID, scryptSync, timingSafeEqual} from 'node:crypto'
import type {Clock} from './Clock'
import type {Auth, AuthSession, User} from './schema.generated'
import {normalPhone} from './text'

type Writable<T> = {-readonly [Field in keyof T]: T[Field]}

/** A way to sign in. It has a user in each of its schools and acts as one of them at a time. */
export interface Account extends Writable<Auth> {
  password: ScrambledPassword | null
  activeUser: User | null
}

/** The account with which a user signs in; null for users who never do, such as students. */
export const accountOf = ({auth}: User): Account | null => auth as Account | null

export interface Session extends AuthSession {
  readonly token: string
  readonly account: Account
}

interface ScrambledPassword {
  readonly salt: string
  readonly hash: Buffer
}

const sessionSeconds = 30 * 24 * 60 * 60

export class Accounts {
  private readonly all: Account[] = []
  private sessions: Session[] = []

  constructor(private readonly clock: Clock) {}

  add(values: {phone?: string | null; email?: string | null; password?: ScrambledPassword | null}): Account {
    const account: Account = {
      id: `account-${this.all.length + 1}`,
      phone: values.phone ? normalPhone(values.phone) : null,
      email: values.email?.toLowerCase() ?? null,
      password: values.password ?? null,
      is_phone_verified: false,
      is_email_verified: false,
      deactivated_at: null,
      content_rules_accepted_at: null,
      activeUser: null,
    }
    this.all.push(account)
    return account
  }

  get count() {
    return this.all.length
  }

  withPhone(phone: string): Account | undefined {
    const wanted = normalPhone(phone)
    return this.all.find(account => account.phone === wanted)
  }

  withEmail(email: string): Account | undefined {
    const wanted = email.trim().toLowerCase()
    return this.all.find(account => account.email === wanted)
  }

  startSession(account: Account, device: {name: string | null; type: string | null}): Session {
    const session: Session = {
      id: randomUUID(),
      token: randomBytes(24).toString('base64url'),
      account,
      device_name: device.name,
      device_type: device.type,
      created_at: this.clock.instant(),
      expires_at: this.clock.inSeconds(sessionSeconds),
    }
    this.sessions.push(session)
    return session
  }

  sessionOf(token: string): Session | undefined {
    const session = this.sessions.find(candidate => candidate.token === token)
    return session && session.expires_at > this.clock.instant() ? session : undefined
  }

  sessionsOf(account: Account): readonly Session[] {
    return this.sessions.filter(session => session.account === account)
  }

  endSessions(ended: readonly Session[]) {
    this.sessions = this.sessions.filter(session => !ended.includes(session))
  }
}

export function scramble(password: string, salt: string = randomUUID()): ScrambledPassword {
  // A light cost: every test starts a service, and no real password is ever kept here.
  return {salt, hash: scryptSync(password, salt, 32, {N: 1024})}
}

export const matchesPassword = (typed: string, {salt, hash}: ScrambledPassword) =>
  timingSafeEqual(scramble(typed, salt).hash, hash)
