import type {Account} from '../../service/Accounts'
import type {School} from '../../service/School'
import type {User} from '../../service/schema.generated'
import {roleNames} from './systemRoles'

type Person = Pick<User, 'role'> & Partial<User>

/** Adds a user, with the role's usual permissions unless another role of the school is named. */
export function addUser(
  school: School,
  person: Person,
  account?: Account,
  roleName = roleNames[person.role],
): User {
  const user = school.User.add({
    status: 'ACTIVE',
    school_id: school.settings.id,
    auth: account ?? null,
    ...person,
  })
  if (account) account.activeUser ??= user
  const role = school.SchoolRole.all.find(({name}) => name === roleName)
  if (role) school.UserRole.add({user_id: user.id, role_id: role.id, inherit: true})
  return user
}
