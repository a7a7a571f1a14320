import {scramble} from '../Accounts'
import type {School} from '../School'
import type {Service} from '../Service'
import {demoAccounts, demoPassword} from './demoAccounts'
import {addUser} from './people'
import {addRoles} from './roles'
import {addSettings} from './settings'

/** Three schools with the same data on every start, relative to today. */
export function fillSampleSchools(service: Service, _scale: number) {
  const full = service.addSchool()
  addSettings(full, {name: 'مدرسة الياسمين الخاصة', slug: 'yasmin', timezone: 'Asia/Damascus'})
  const busesOnly = service.addSchool()
  addSettings(busesOnly, {
    name: 'روضة النور – خدمة النقل',
    slug: 'nour-buses',
    timezone: 'Asia/Damascus',
    feature_tag_school_management: false,
  })
  const fresh = service.addSchool()
  addSettings(fresh, {
    name: 'مدرسة الربيع الجديدة',
    slug: 'rabee',
    timezone: 'Asia/Kathmandu',
    feature_tag_bus: false,
  })

  for (const school of [full, busesOnly, fresh]) addRoles(school)
  addDemoAccounts(service, {full, busesOnly, fresh})
}

function addDemoAccounts(service: Service, schools: Record<'full' | 'busesOnly' | 'fresh', School>) {
  const password = scramble(demoPassword)
  for (const {phone, email, first_name, last_name, isDeactivated, ...users} of demoAccounts) {
    const account = service.accounts.add({phone, email, password})
    for (const place of ['full', 'busesOnly', 'fresh'] as const) {
      if (users[place]) addUser(schools[place], {first_name, last_name, ...users[place]}, account)
    }
    if (isDeactivated) service.deactivate(account)
  }
}
