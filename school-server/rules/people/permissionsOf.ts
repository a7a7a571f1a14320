import type {School} from '../../service/School'
import type {PermissionAction, User} from '../../service/schema.generated'
import {systemRoles} from './systemRoles'

/**
 * The permissions of a user's roles. A permission to change something includes the one to see it, and general
 * supervisors have them all, whatever their roles.
 */
export function permissionsOf(school: School, {id, role}: User): ReadonlySet<PermissionAction> {
  if (role === 'GENERAL_SUPERVISOR') return new Set(systemRoles['General Supervisor'])
  const held = school.UserRole.where({user_id: id}).flatMap(({role}) => role?.permissions ?? [])
  const seen = held.map(key => key.replace(/_(CREATE|UPDATE|MANAGE)$/, '_VIEW') as PermissionAction)
  return new Set([...held, ...seen])
}
