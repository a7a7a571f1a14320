import type {School} from '../../service/School'
import type {PermissionAction, Role, User} from '../../service/schema.generated'
import {systemRoles} from './systemRoles'

/** What people need for their own work, whatever roles the school has given them. */
const ownWork: {readonly [role in Role]?: readonly PermissionAction[] | undefined} = {
  DRIVER: ['BUS_TRIP_OPERATE'],
  GENERAL_SUPERVISOR: systemRoles['General Supervisor'],
  TEACHER: ['ATTENDANCE_RECORD', 'GALLERY_VIEW', 'SCHEDULE_VIEW', 'SUBJECT_VIEW'],
}

/** What a user may do. A permission to change something includes the one to see it. */
export function permissionsOf(school: School, {id, role}: User): ReadonlySet<PermissionAction> {
  const granted = school.UserRole.where({user_id: id}).flatMap(({role}) => role?.permissions ?? [])
  const held = [...(ownWork[role] ?? []), ...granted]
  const seen = held.map(key => key.replace(/_(CREATE|UPDATE|MANAGE)$/, '_VIEW') as PermissionAction)
  return new Set([...held, ...seen])
}
