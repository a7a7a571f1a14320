import {addUser} from '../rules/people/addUser'
import {scopeRole} from '../rules/people/systemRoles'
import {scramble} from '../service/Accounts'
import type {School} from '../service/School'
import type {Service} from '../service/Service'
import type {User} from '../service/schema.generated'
import {demoAccounts, demoPassword} from './demoAccounts'
import {addGrades} from './grades'
import {addLessons} from './lessons'
import {addLimitedRole} from './limitedRole'
import {addStaff} from './people'
import {Random} from './Random'
import {addSettings} from './settings'
import {addBusChildren, addGraduates, addStudents} from './students'
import {addYears} from './years'

export interface SampleSchools {
  readonly full: School
  readonly busesOnly: School
  /** Has a year and terms, but no grades yet. */
  readonly fresh: School
}

/** Three schools with the same data on every start, relative to today. */
export function fillSampleSchools(service: Service, scale: number) {
  service.clock.stop()
  const schools = {full: service.addSchool(), busesOnly: service.addSchool(), fresh: service.addSchool()}
  const {full, busesOnly, fresh} = schools
  addSettings(full, {
    name: 'مدرسة الياسمين الخاصة',
    slug: 'yasmin',
    timezone: 'Asia/Damascus',
    latitude: 33.5025,
    longitude: 36.2458,
  })
  addSettings(busesOnly, {
    name: 'روضة النور – خدمة النقل',
    slug: 'nour-buses',
    timezone: 'Asia/Damascus',
    latitude: 33.5162,
    longitude: 36.3101,
    feature_tag_school_management: false,
  })
  addSettings(fresh, {
    name: 'مدرسة الربيع الجديدة',
    slug: 'rabee',
    timezone: 'Asia/Kathmandu',
    feature_tag_bus: false,
  })
  for (const school of [full, busesOnly, fresh]) {
    for (const add of service.rules.fromTheStart) add(school)
    addLimitedRole(school)
    addYears(school)
  }
  const demoUsers = addDemoAccounts(service, schools)
  const withRole = (role: User['role']) =>
    demoUsers.filter(user => user.role === role && user.school_id === full.settings.id)

  const random = new Random(1)
  addGrades(full, scale)
  addLessons(full, random, withRole('TEACHER'))
  addStudents(full, random, withRole('PARENT')[0]!)
  addBusChildren(busesOnly, random)
  addSupervisors(full, random)
  for (const school of [full, busesOnly]) {
    for (let number = 0; number < 3; number++) addStaff(school, random, 'DRIVER')
  }
  for (const addSample of service.rules.samples) addSample(schools, new Random(2))
  addGraduates(full, new Random(3))
  for (const school of [full, busesOnly, fresh]) letPeopleSettle(school)
  service.clock.goOn()
}

/** Everybody has been here since the year began, so that only people who are added later look new. */
function letPeopleSettle({User, StudentProfile, presentYear}: School) {
  const created_at = `${presentYear.start_date}T08:00:00.000Z`
  for (const user of User.all) User.change(user, {created_at})
  for (const student of StudentProfile.all) StudentProfile.change(student, {created_at})
}

/** Three supervisors, each for four grades. */
function addSupervisors(school: School, random: Random) {
  const scope = school.SchoolRole.where({name: scopeRole})[0]!
  for (let first = 0; first < 12; first += 4) {
    const {id: user_id} = addStaff(school, random, 'SUPERVISOR')
    for (const grade of school.Grade.all.slice(first, first + 4)) {
      school.UserRole.add({user_id, role_id: scope.id, grade_id: grade.id, inherit: true})
    }
  }
}

function addDemoAccounts(service: Service, schools: SampleSchools): User[] {
  const password = scramble(demoPassword)
  return demoAccounts.flatMap(({phone, email, first_name, last_name, isDeactivated, ...users}) => {
    const account = service.accounts.add({phone, email, password})
    if (isDeactivated) service.deactivate(account)
    return (['full', 'busesOnly', 'fresh'] as const).flatMap(place => {
      if (!users[place]) return []
      const {roleName, ...user} = users[place]
      return addUser(schools[place], {first_name, last_name, ...user}, account, roleName)
    })
  })
}
