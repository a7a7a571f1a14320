import type {Call} from './Call'
import {by} from './lists'
import {notFound, Refusal} from './refusals'
import type {School} from './School'
import type {Bus, BusStudent, BusTrip, BusTripTemplate, User} from './schema.generated'

/** The buses that are the caller's business: a driver's own, and all for those who look after them. */
export function busesOf(call: Call): readonly Bus[] {
  const {school, user} = call
  if (!school.settings.feature_tag_bus) throw noBuses()
  call.requirePermission('BUS_VIEW', 'BUS_MANAGE', 'BUS_STUDENT_ASSIGN', 'BUS_TRIP_OPERATE')
  if (user.role !== 'DRIVER') return school.Bus.all
  const own = busesOfCrew(school, user)
  return school.Bus.all.filter(({id}) => own.has(id))
}

/** The ids of the buses on which somebody works. */
export function busesOfCrew({BusStaff, BusTemplateStaff}: School, {id: user_id}: User): ReadonlySet<string> {
  const crews = [...BusStaff.where({user_id}), ...BusTemplateStaff.where({user_id})]
  return new Set(crews.map(({bus_id}) => bus_id))
}

export function busOf(call: Call, id: string): Bus {
  const bus = busesOf(call).find(candidate => candidate.id === id)
  if (!bus) throw notFound()
  return bus
}

/** The children of a ride, in the order of their stops. */
export const ridersOf = ({BusStudent}: School, {id, bus_id}: BusTripTemplate): BusStudent[] =>
  BusStudent.where({bus_id})
    .filter(({template_memberships: rides}) => rides.some(({template_id}) => template_id === id))
    .sort(by('stop_order'))

/** A bus sets off. Whoever watches it hears of that, and of all that follows. */
export function startTrip(
  school: School,
  {id, bus_id, direction}: BusTripTemplate,
  driver: User,
  started_at = school.service.clock.instant(),
): BusTrip {
  const trip = school.BusTrip.add({
    bus_id,
    template_id: id,
    direction,
    status: 'ACTIVE',
    started_at,
    started_by_user_id: driver.id,
  })
  school.service.streams.send(`bus ${bus_id}`, {type: 'BUS_TRIP_STARTED', trip_id: trip.id, direction})
  return trip
}

export interface Place {
  readonly latitude: number
  readonly longitude: number
}

export function moveBus(
  school: School,
  trip: BusTrip,
  {latitude, longitude}: Place,
  speed_kmh: number,
  school_eta_seconds: number | null,
) {
  const recorded_at = school.service.clock.instant()
  school.BusTrip.change(trip, {
    last_latitude: latitude,
    last_longitude: longitude,
    last_location_at: recorded_at,
    last_speed_kmh: speed_kmh,
    school_eta_seconds,
  })
  school.service.streams.send(`bus ${trip.bus_id}`, {
    type: 'BUS_LOCATION',
    trip_id: trip.id,
    latitude,
    longitude,
    recorded_at,
    school_eta_seconds,
    speed_kmh,
  })
}

export function endTrip(school: School, trip: BusTrip, ended_at = school.service.clock.instant()) {
  school.BusTrip.change(trip, {status: 'ENDED', ended_at, school_eta_seconds: null, last_speed_kmh: null})
  school.service.streams.send(`bus ${trip.bus_id}`, {type: 'BUS_TRIP_ENDED', trip_id: trip.id})
}

const noBuses = () =>
  new Refusal('FEATURE_NOT_ENABLED', {
    ar: 'خدمة النقل غير مفعّلة في هذه المدرسة',
    en: 'This school does not use the bus service',
  })
