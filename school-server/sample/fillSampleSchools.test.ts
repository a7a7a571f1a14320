import {afterEach, beforeEach, expect, test, vi} from 'vitest'
import {addDays} from '../service/Clock'
import {loadRules} from '../service/Rules'
import type {School} from '../service/School'
import {Service} from '../service/Service'
import {fillSampleSchools} from './fillSampleSchools'

const rules = await loadRules()
let service: Service

beforeEach(() => {
  vi.useFakeTimers()
})
afterEach(() => {
  service.close()
  vi.useRealTimers()
})

function sampleSchool(date: string): School {
  vi.setSystemTime(`${date}T09:00:00Z`)
  service = new Service(rules)
  fillSampleSchools(service, 1)
  return service.schools[0]!
}

test.for([0, 1, 2, 3, 4, 5, 6].map(days => addDays('2027-02-28', days)))(
  'on %s both demonstration teachers have lessons, and nobody is in two places at once',
  date => {
    const school = sampleSchool(date)
    const today = new Date(date).toLocaleDateString('en', {weekday: 'long', timeZone: 'UTC'}).toUpperCase()
    const lessons = school.ScheduleSlot.where({term_id: school.currentTerm!.id})
    const teachers = lessons.filter(slot => slot.day_of_week === today).map(slot => slot.teacher?.auth?.phone)
    expect(teachers).toContain('0911000003')
    expect(teachers).toContain('0911000005')
    const places = lessons.map(slot => `${slot.day_of_week} ${slot.slot_number} ${slot.teacher_user_id}`)
    expect(new Set(places).size).toBe(lessons.length)
  },
)
