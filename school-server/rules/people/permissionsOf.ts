import type {School} from '../../service/School'
import type {PermissionAction, User} from '../../service/schema.generated'

/** The permissions of a user's roles. A permission to change something includes the one to see it. */
export function permissionsOf(school: School, {id}: User): ReadonlySet<PermissionAction> {
  const held = school.UserRole.where({user_id: id}).flatMap(({role}) => role?.permissions ?? [])
  const seen = held.map(key => key.replace(/_(CREATE|UPDATE|MANAGE)$/, '_VIEW') as PermissionAction)
  return new Set([...held, ...seen])
}
