import {instantOf, later} from '../service/Clock'
import {distance, placeFrom, placeOfSchool} from '../service/places'
import type {School} from '../service/School'
import type {BusTripTemplate, StudentProfile, User} from '../service/schema.generated'
import {driveBuses, driveWhole, setOff} from './driveBuses'
import {lastSchoolDays} from './schoolDays'

/** The minutes by which buses set off late, on one day after another. */
const delays = [4, 23, 0, 7]

/**
 * A bus for each driver, with a ride to school and one home for the children of some quarters. The first bus has
 * brought its children today, the next two are on their way now, and the fourth has not left yet.
 */
export function addBuses(school: School) {
  const drivers = school.User.where({role: 'DRIVER'})
  const children = school.StudentProfile.all.filter(child => child.home_latitude !== null)
  const quarters = [...new Set(children.map(child => child.address))]
  const companions = [...school.User.where({role: 'SUPERVISOR', status: 'ACTIVE'})].reverse()
  const [, ...pastDays] = lastSchoolDays(school, 5)
  const minutesAgo = (minutes: number) => school.service.clock.inSeconds(-minutes * 60)
  const onTime = (day: string, {scheduled_start_time}: BusTripTemplate) =>
    instantOf(day, scheduled_start_time!, school.settings.timezone)

  for (const [index, driver] of drivers.entries()) {
    const served = quarters.filter((_, place) => place % drivers.length === index)
    const riders = served.flatMap(quarter => children.filter(child => child.address === quarter).slice(0, 9))
    const [go, back] = addBus(school, index + 1, [driver, ...companions.slice(index, index + 1)], riders)
    for (const [place, day] of pastDays.entries()) {
      const delay = delays[(index + place) % delays.length]! * 60
      for (const ride of [go, back]) driveWhole(school, ride, driver, later(onTime(day, ride), delay))
    }
    if (index === 0) driveWhole(school, go, driver, minutesAgo(90))
    if (index === 1) setOff(school, go, driver, minutesAgo(12))
    if (index === 2) setOff(school, back, driver, minutesAgo(6))
  }
  driveBuses(school)
}

function addBus(school: School, number: number, crew: readonly User[], riders: readonly StudentProfile[]) {
  const {id: bus_id} = school.Bus.add({
    name: `حافلة ${number}`,
    plate_number: `${412_300 + number}`,
    capacity: 30,
    is_active: true,
    auto_notify_enabled: true,
  })
  const quarter = riders[0]!.address!.replace(/.*، /, '')
  const ride = {bus_id, is_active: true}
  const go = school.BusTripTemplate.add({
    ...ride,
    name: quarter,
    direction: 'GO_TO_SCHOOL',
    scheduled_start_time: '06:45:00',
  })
  const back = school.BusTripTemplate.add({
    ...ride,
    name: `${quarter} – إياب`,
    direction: 'RETURN_FROM_SCHOOL',
    scheduled_start_time: '14:15:00',
    paired_template_id: go.id,
  })
  school.BusTripTemplate.change(go, {paired_template_id: back.id})

  const template_memberships = [go, back].map(({id, direction}) => ({template_id: id, direction}))
  for (const {id: user_id} of crew) {
    school.BusStaff.add({bus_id, user_id})
    for (const {id: template_id} of [go, back]) school.BusTemplateStaff.add({bus_id, template_id, user_id})
  }
  const toSchool = (child: StudentProfile) => distance(homeOf(child), placeOfSchool(school)!)
  const stops = [...riders].sort((one, other) => toSchool(other) - toSchool(one))
  // The bus begins at the farthest home and always goes on to the nearest of the others.
  for (let index = 1; index < stops.length; index++) {
    const place = homeOf(stops[index - 1]!)
    const next = stops
      .slice(index)
      .sort((one, other) => distance(place, homeOf(one)) - distance(place, homeOf(other)))
    stops.splice(index, next.length, ...next)
  }
  for (const [index, {user_id, home_latitude, home_longitude}] of stops.entries()) {
    school.BusStudent.add({
      bus_id,
      student_user_id: user_id,
      home_latitude,
      home_longitude,
      stop_order: index + 1,
      template_memberships,
    })
    school.StudentEnroll.add({
      mode: 'BUS',
      student_user_id: user_id,
      academic_year_id: school.currentYear!.id,
    })
  }
  return [go, back] as const
}

const homeOf = ({home_latitude, home_longitude}: StudentProfile) => placeFrom(home_latitude, home_longitude)!
