import {demoPassword} from '../../sample/demoAccounts'
import {addSettings} from '../../sample/settings'
import {addYear, termsOf} from '../../sample/years'
import {scramble} from '../../service/Accounts'
import {addDays} from '../../service/Clock'
import type {Service} from '../../service/Service'
import {makeCurrent} from '../academic/makeCurrent'
import {addUsualFee} from '../fees/usualFee'
import {addUser} from '../people/addUser'

interface Founder {
  readonly phone: string
  readonly first_name?: string
  readonly last_name?: string
}

/** A school as it is on its first day: its owner can sign in, and nothing has been entered yet. */
export function foundSchool(service: Service, {phone, first_name = 'ريما', last_name = 'الأسعد'}: Founder) {
  const school = service.addSchool()
  addSettings(school, {
    name: 'مدرسة الأمل',
    slug: `school-${service.schools.length}`,
    timezone: 'Asia/Damascus',
    weekend_days: null,
    attendance_open_minutes: null,
    attendance_close_minutes: null,
    bus_max_speed_kmh: null,
  })
  for (const add of service.rules.fromTheStart) add(school)
  const account = service.accounts.add({phone, password: scramble(demoPassword)})
  addUser(school, {first_name, last_name, role: 'GENERAL_SUPERVISOR', is_school_owner: true}, account)
}

/** The office that runs the service opens a new school's first year, which has begun a week ago. */
export function openFirstYear(service: Service) {
  const school = service.schools.at(-1)!
  const year = addYear(school, addDays(school.today, -7))
  makeCurrent(school, year.id, termsOf(school, year)[0]!.id)
  for (const grade of school.Grade.all) addUsualFee(school, grade)
}
