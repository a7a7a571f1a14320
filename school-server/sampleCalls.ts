import {addUser} from './rules/people/addUser'
import {fillSampleSchools} from './sample/fillSampleSchools'
import {Call} from './service/Call'
import {loadRules} from './service/Rules'
import {Service} from './service/Service'
import type {PermissionAction, Role} from './service/schema.generated'

const device = {name: null, type: null}

/** A sample school for tests that call its rules without a network. */
export async function sampleCalls() {
  const rules = await loadRules()
  const service = new Service(rules)
  fillSampleSchools(service, 1)
  const callOf = (phone: string) => {
    const session = service.accounts.startSession(service.accounts.withPhone(phone)!, device)
    return new Call(service, session, 'en', device)
  }
  const {school} = callOf('0911000001')
  let people = 0
  /** A call by a new user, whose only role has these permissions. */
  const callWith = (permissions: readonly PermissionAction[], role: Role = 'SUPERVISOR') => {
    const phone = `09550000${10 + people++}`
    const {name} = school.SchoolRole.add({name: `Role of ${phone}`, permissions, is_school_wide: true})
    addUser(school, {role, first_name: phone}, service.accounts.add({phone}), name)
    return callOf(phone)
  }
  return {service, school, rules, callOf, callWith}
}
