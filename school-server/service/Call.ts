import type {IncomingMessage} from 'node:http'
import {permissionsOf} from '../rules/people/permissionsOf'
import type {Account, Session} from './Accounts'
import {accountDeactivated, forbidden, type Language, signInNeeded, type Words} from './refusals'
import type {School} from './School'
import type {Service} from './Service'
import type {PermissionAction, Role, User} from './schema.generated'

export const staffRoles: readonly Role[] = ['GENERAL_SUPERVISOR', 'SUPERVISOR', 'TEACHER', 'DRIVER']

/** One request: its user, with their language, device and permissions. */
export class Call {
  constructor(
    readonly service: Service,
    readonly currentSession: Session | undefined,
    readonly language: Language,
    readonly device: {readonly name: string | null; readonly type: string | null},
  ) {}

  static from(service: Service, {headers}: IncomingMessage): Call {
    const header = (name: string) => headers[name]?.toString() ?? null
    const session = service.accounts.sessionOf(header('authorization')?.replace('Bearer ', '') ?? '')
    const device = {name: header('x-device-name'), type: header('x-device-type')}
    return new Call(service, session, header('x-language') === 'en' ? 'en' : 'ar', device)
  }

  get session(): Session {
    if (!this.currentSession) throw signInNeeded()
    if (this.currentSession.account.deactivated_at) throw accountDeactivated()
    return this.currentSession
  }

  get account(): Account {
    return this.session.account
  }

  /** The staff member as whom the account acts. Parents, students and suspended staff are refused. */
  get user(): User {
    const {activeUser} = this.account
    if (activeUser?.status !== 'ACTIVE' || !staffRoles.includes(activeUser.role)) throw forbidden()
    return activeUser
  }

  get school(): School {
    return this.service.schoolOf(this.user)
  }

  get permissions(): ReadonlySet<PermissionAction> {
    return permissionsOf(this.school, this.user)
  }

  /** Refuses the request unless the user holds one of the permissions. */
  requirePermission(...oneOf: readonly PermissionAction[]) {
    const {permissions} = this
    if (!oneOf.some(permission => permissions.has(permission))) throw forbidden()
  }

  say = (words: Words) => words[this.language]
}
