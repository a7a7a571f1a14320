import type {Call} from '../../service/Call'
import {by} from '../../service/lists'
import {type Place, placeFrom} from '../../service/places'
import {notFound, Refusal} from '../../service/refusals'
import type {School} from '../../service/School'
import type {
  Bus,
  BusStudent,
  BusTrip,
  BusTripDirection,
  BusTripTemplate,
  User,
} from '../../service/schema.generated'

/** The buses that the caller may see: drivers see their own, others all. */
export function busesOf(call: Call): readonly Bus[] {
  const {school, user} = call
  if (!school.settings.feature_tag_bus) throw noBuses()
  call.requirePermission('BUS_VIEW', 'BUS_STUDENT_ASSIGN', 'BUS_TRIP_OPERATE')
  if (user.role !== 'DRIVER') return school.Bus.all
  const own = busesOfCrew(school, user)
  return school.Bus.all.filter(({id}) => own.has(id))
}

/** The ids of the buses on whose crew a user is, or whose present trip the user has started. */
export function busesOfCrew(
  {BusStaff, BusTemplateStaff, BusTrip}: School,
  {id: user_id}: User,
): ReadonlySet<string> {
  const crews = [
    ...BusStaff.where({user_id}),
    ...BusTemplateStaff.where({user_id}),
    ...BusTrip.where({started_by_user_id: user_id, status: 'ACTIVE'}),
  ]
  return new Set(crews.map(({bus_id}) => bus_id))
}

/** A user who is on the crew of none of the bus's rides leaves the crew of the bus as well. */
export function leaveIfOffCrew(
  {BusStaff, BusTemplateStaff, service}: School,
  bus_id: string,
  user_id: string,
) {
  if (BusTemplateStaff.count({bus_id, user_id}) > 0) return
  BusStaff.removeWhere({bus_id, user_id})
  // Open programs connect again at once; those that may not see the bus any more are refused.
  service.streams.end(`bus ${bus_id}`)
}

export function busOf(call: Call, id: string): Bus {
  const bus = busesOf(call).find(candidate => candidate.id === id)
  if (!bus) throw notFound(call.user.role === 'DRIVER' ? othersDriveIt : undefined)
  return bus
}

export function templateOf(call: Call, id: string): BusTripTemplate {
  const buses = busesOf(call)
  const template = call.school.BusTripTemplate.get(id)
  if (!buses.some(({id}) => id === template.bus_id)) throw notFound()
  return template
}

export function tripOf(call: Call, id: string): BusTrip {
  const buses = busesOf(call)
  const trip = call.school.BusTrip.get(id)
  if (!buses.includes(trip.bus)) throw notFound()
  return trip
}

/**
 * Former riders stay in the records: past trips name them, and students who come back to the school get their place on
 * the bus back.
 */
export const ridesAlong = ({template_memberships, student_profile}: BusStudent): boolean =>
  template_memberships.length > 0 && student_profile?.is_active === true

/**
 * The students of a ride, in the order of their stops, which the way home reverses. Students who are aboard stay in the
 * list even when the office takes them off the ride.
 */
export function ridersOf(
  {BusStudent}: School,
  {id, bus_id, direction}: BusTripTemplate,
  isAboard: (rider: BusStudent) => boolean = () => false,
): BusStudent[] {
  const riders = BusStudent.where({bus_id})
    .filter(
      rider =>
        (ridesAlong(rider) && rider.template_memberships.some(({template_id}) => template_id === id)) ||
        isAboard(rider),
    )
    .sort(by('stop_order'))
  return direction === 'RETURN_FROM_SCHOOL' ? riders.reverse() : riders
}

/** The student's stop on a ride. After school, some students are brought elsewhere than home. */
export function stopOf(
  {student_profile: student, home_latitude, home_longitude}: BusStudent,
  direction: BusTripDirection,
): Place | undefined {
  const elsewhere =
    direction === 'RETURN_FROM_SCHOOL'
      ? placeFrom(student?.return_latitude, student?.return_longitude)
      : undefined
  return (
    elsewhere ??
    placeFrom(student?.home_latitude, student?.home_longitude) ??
    placeFrom(home_latitude, home_longitude)
  )
}

const othersDriveIt = {ar: 'لست من طاقم هذه الحافلة', en: 'You are not on the crew of this bus'}

const noBuses = () =>
  new Refusal('FEATURE_NOT_ENABLED', {
    ar: 'خدمة النقل غير مفعّلة في هذه المدرسة',
    en: 'This school does not use the bus service',
  })
