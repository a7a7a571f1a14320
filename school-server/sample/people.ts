import type {Account} from '../Accounts'
import type {School} from '../School'
import type {User} from '../schema.generated'
import {roleNames} from './roles'

type Person = Pick<User, 'role'> & Partial<User>

/** Adds a user, with the role's usual permissions. */
export function addUser(school: School, person: Person, account?: Account): User {
  const user = school.User.add({
    status: 'ACTIVE',
    school_id: school.settings.id,
    auth: account ?? null,
    ...person,
  })
  if (account) account.activeUser ??= user
  const role = school.SchoolRole.all.find(({name}) => name === roleNames[person.role])
  if (role) school.UserRole.add({user_id: user.id, role_id: role.id, inherit: true})
  return user
}
