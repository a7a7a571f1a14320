import type {Call} from '../../service/Call'
import type {User} from '../../service/schema.generated'
import {handOnTickets} from '../messages/ticketMembers'
import {addUser} from './addUser'
import {accountFor, type ContactData} from './contactData'
import {tiesOf} from './scope'

type Person = Pick<User, 'role' | 'first_name' | 'last_name'> & Partial<User>

/** Adds a staff member. A new supervisor may do and see no more than the supervisor who adds them. */
export function addColleague(call: Call, person: Person, contact: ContactData): User {
  const {school, user} = call
  const isSupervisor = person.role === 'SUPERVISOR'
  const held = isSupervisor && !user.is_school_owner ? school.UserRole.where({user_id: user.id}) : []
  const [first, ...others] = held.filter(({role}) => role && !role.is_system)
  const account = accountFor(call, person.role, contact)()
  const added = addUser(school, person, account, first?.role?.name)
  handOnTickets(school, () => {
    for (const {role_id, grade_id, section_id} of [...others, ...(isSupervisor ? tiesOf(call) : [])])
      school.UserRole.add({user_id: added.id, role_id, grade_id, section_id, inherit: true})
  })
  // An account that acts as another school's staff stays there until its owner switches.
  if (account.activeUser?.role === 'PARENT') account.activeUser = added
  return added
}
