import {ridersOf, stopOf} from '../rules/transport/buses'
import {closeTrip, endTrip, moveBus, startTrip, tellWhoIsNear} from '../rules/transport/driving'
import {eventsOf, recordTripEvent, usualSpeed} from '../rules/transport/manifest'
import {later, secondsBetween} from '../service/Clock'
import {distance, type Place, placeOfSchool} from '../service/places'
import type {School} from '../service/School'
import type {BusLocation, BusStudent, BusTrip, BusTripTemplate, User} from '../service/schema.generated'

/** A place where the bus stops, so many seconds after it has set off. */
interface Station {
  readonly place: Place
  readonly after: number
  /** None at the school. */
  readonly rider?: BusStudent
}

/** The trips that no driver's phone records, with the number of stations that each has passed. */
const drivenBySample = new WeakMap<BusTrip, number>()

/** Starts a trip that `driveBuses` moves on. */
export function setOff(school: School, template: BusTripTemplate, driver: User, at?: string): BusTrip {
  const trip = startTrip(school, template, driver, {}, at)
  drivenBySample.set(trip, 0)
  const isReturn = trip.direction === 'RETURN_FROM_SCHOOL'
  for (const [index, rider] of ridersOf(school, template).entries()) {
    // A few students stay at home, others on each trip.
    const isAbsent = (index + numberOf(trip)) % 9 === 8
    const place = isReturn ? placeOfSchool(school) : undefined
    if (isAbsent) recordTripEvent(school, trip, rider, 'NOT_COMING', trip.started_at, place)
    else if (isReturn) recordTripEvent(school, trip, rider, 'BOARDED', trip.started_at, place)
  }
  return trip
}

/** A trip of the past, from its first stop to its last. */
export function driveWhole(school: School, template: BusTripTemplate, driver: User, at: string) {
  const trip = setOff(school, template, driver, at)
  const {after} = stationsOf(school, trip).at(-1)!
  callAt(school, trip, after)
  closeTrip(school, trip, later(trip.started_at, after + 90))
}

/** Drives all buses on. At the end of a ride the bus sets off on the ride back, or the next one to school. */
export function driveBuses(school: School) {
  for (const trip of school.BusTrip.where({status: 'ACTIVE'})) {
    if (!drivenBySample.has(trip)) continue
    const seconds = secondsBetween(trip.started_at, school.service.clock.instant())
    callAt(school, trip, seconds)
    const place = placeAfter(stationsOf(school, trip), seconds)
    if (place) {
      moveBus(school, trip, place, speedAfter(trip, seconds))
      tellWhoIsNear(school, trip)
    } else {
      endTrip(school, trip)
      const template = school.BusTripTemplate.find(trip.template_id)
      if (template?.paired_template) setOff(school, template.paired_template, trip.started_by)
    }
  }
}

/** Children get on and off at the stations that the bus has reached by now. */
function callAt(school: School, trip: BusTrip, seconds: number) {
  const stations = stationsOf(school, trip)
  const passed = stations.filter(({after}) => after <= seconds)
  const known = new Set(
    eventsOf(school, trip)
      .filter(({event_type}) => event_type === 'NOT_COMING' || event_type === 'ALIGHTED')
      .map(({student_user_id}) => student_user_id),
  )
  for (const [stop, {rider, after, place}] of passed.entries()) {
    if (stop < drivenBySample.get(trip)!) continue
    if (!rider || known.has(rider.student_user_id)) continue
    const at = later(trip.started_at, after)
    const event = (stop + numberOf(trip)) % 16 === 3 ? 'NO_SHOW' : 'BOARDED'
    recordTripEvent(
      school,
      trip,
      rider,
      trip.direction === 'RETURN_FROM_SCHOOL' ? 'ALIGHTED' : event,
      at,
      place,
    )
  }
  drivenBySample.set(trip, passed.length)
}

/** The stops and the school, in the order in which the bus comes to them. */
function stationsOf(school: School, {template_id, direction}: BusTrip): readonly Station[] {
  const template = school.BusTripTemplate.find(template_id)
  const homes = (template ? ridersOf(school, template) : []).flatMap(rider => {
    const place = stopOf(rider, direction)
    return place ? {place, rider} : []
  })
  const place = placeOfSchool(school)
  const gate = place ? [{place}] : []
  let before: Place | undefined
  let kilometres = 0
  return (direction === 'RETURN_FROM_SCHOOL' ? [...gate, ...homes] : [...homes, ...gate]).map(station => {
    kilometres += before ? distance(before, station.place) : 0
    before = station.place
    return {...station, after: Math.round((kilometres / usualSpeed) * 3600)}
  })
}

/** Where the bus is; undefined after the last station. */
function placeAfter(stations: readonly Station[], seconds: number): Place | undefined {
  const next = stations.findIndex(({after}) => after > seconds)
  const to = stations[next]
  const from = stations[next - 1]
  if (!to || !from) return to?.place
  const share = (seconds - from.after) / (to.after - from.after)
  const between = (start: number, end: number) => start + (end - start) * share
  return {
    latitude: between(from.place.latitude, to.place.latitude),
    longitude: between(from.place.longitude, to.place.longitude),
  }
}

/** Makes each trip a little different. */
const numberOf = ({id}: BusTrip) => Number(id.replace(/\D/g, ''))

/** In kilometres an hour. Every fourth bus is too fast for a minute. */
function speedAfter(trip: BusTrip, seconds: number): number {
  const isLate = numberOf(trip) % 4 === 1
  if (isLate && seconds > 600 && seconds < 660) return 78
  return Math.round(30 + 14 * Math.sin(seconds / 40))
}

/** The path of a trip so far; undefined for a trip that a driver's phone records. */
export function samplePathOf(school: School, trip: BusTrip): BusLocation[] | undefined {
  if (!drivenBySample.has(trip)) return undefined
  const stations = stationsOf(school, trip)
  const last = secondsBetween(trip.started_at, trip.ended_at ?? school.service.clock.instant())
  const points: BusLocation[] = []
  for (let seconds = 0; seconds <= last; seconds += 10) {
    const place = placeAfter(stations, seconds)
    if (!place) break
    points.push({
      id: `${trip.id}-${seconds}`,
      client_point_id: `${trip.id}-${seconds}`,
      trip_id: trip.id,
      ...place,
      speed: speedAfter(trip, seconds) / 3.6,
      heading: null,
      accuracy: 8,
      recorded_at: later(trip.started_at, seconds),
    })
  }
  return points
}
