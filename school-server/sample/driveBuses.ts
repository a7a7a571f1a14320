import {endTrip, moveBus, type Place, ridersOf, startTrip} from '../buses'
import type {School} from '../School'
import type {BusTrip, BusTripTemplate, StudentProfile, User} from '../schema.generated'

/** Kilometres an hour, stops included. */
const speed = 24
const hour = 3600

/** Their drivers have no phone that would tell where they are. */
const drivenBySample = new WeakSet<BusTrip>()

/** Starts a trip that drives itself. */
export function setOff(school: School, template: BusTripTemplate, driver: User, hoursAgo = 0) {
  const started = school.service.clock.inSeconds(-hoursAgo * hour)
  drivenBySample.add(startTrip(school, template, driver, started))
}

/** Drives on from stop to stop. At the end of a ride the bus sets off on its other one. */
export function driveBuses(school: School) {
  for (const trip of school.BusTrip.where({status: 'ACTIVE'})) {
    const template = school.BusTripTemplate.find(trip.template_id)
    if (!template || !drivenBySample.has(trip)) continue
    const route = routeOf(school, template)
    const hours = (school.service.clock.now().getTime() - Date.parse(trip.started_at)) / 1000 / hour
    const place = placeAfter(route, hours * speed)
    if (place) {
      const secondsLeft = Math.round((lengthOf(route) / speed - hours) * hour)
      moveBus(school, trip, place, speed, trip.direction === 'GO_TO_SCHOOL' ? secondsLeft : null)
    } else {
      endTrip(school, trip)
      if (template.paired_template) setOff(school, template.paired_template, trip.started_by)
    }
  }
}

/** The stops and the school, in the order in which the bus comes to them. */
function routeOf(school: School, template: BusTripTemplate): readonly Place[] {
  const homes = ridersOf(school, template).map(homeOf)
  return template.direction === 'GO_TO_SCHOOL'
    ? [...homes, placeOf(school)]
    : [placeOf(school), ...homes.reverse()]
}

export const homeOf = (child: Pick<StudentProfile, 'home_latitude' | 'home_longitude'>): Place => ({
  latitude: child.home_latitude!,
  longitude: child.home_longitude!,
})

export const placeOf = ({settings}: School): Place => ({
  latitude: settings.latitude!,
  longitude: settings.longitude!,
})

/** In kilometres. A city is small enough to be flat. */
export const distance = (from: Place, to: Place) =>
  Math.hypot((to.latitude - from.latitude) * 111, (to.longitude - from.longitude) * 93)

const lengthOf = (route: readonly Place[]) =>
  route.slice(1).reduce((sum, place, index) => sum + distance(route[index]!, place), 0)

/** Where a bus is after so many kilometres; undefined beyond the end of the route. */
function placeAfter([from, to, ...rest]: readonly Place[], kilometres: number): Place | undefined {
  if (!from || !to) return undefined
  const length = distance(from, to)
  if (kilometres >= length) return placeAfter([to, ...rest], kilometres - length)
  const between = (start: number, end: number) => start + ((end - start) * kilometres) / length
  return {latitude: between(from.latitude, to.latitude), longitude: between(from.longitude, to.longitude)}
}
