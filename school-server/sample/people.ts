import {addUser} from '../rules/people/addUser'
import type {Account} from '../service/Accounts'
import type {School} from '../service/School'
import type {Role, User} from '../service/schema.generated'
import {familyName, firstName, type Gender} from './names'
import type {Random} from './Random'

export function addStaff(school: School, random: Random, role: Role): User {
  const person = {first_name: firstName(random, anyGender(random)), last_name: familyName(random), role}
  return addUser(school, person, addAccount(school, random))
}

/** An account with a phone number that nobody else has. */
export const addAccount = ({service}: School, random: Random): Account => {
  const number = 30_000_000 + service.accounts.count * 61 + random.below(60)
  return service.accounts.add({phone: `09${number}`})
}

export const anyGender = (random: Random): Gender => (random.chance(0.5) ? 'MALE' : 'FEMALE')
