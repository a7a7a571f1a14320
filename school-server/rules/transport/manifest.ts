import {by} from '../../service/lists'
import {distance, type Place, placeFrom, placeOfSchool} from '../../service/places'
import type {School} from '../../service/School'
import type {
  BusStudent,
  BusStudentTripEvent,
  BusStudentTripStatus,
  BusTrip,
  BusTripDirection,
  BusTripEventType,
  BusTripManifestItem,
} from '../../service/schema.generated'
import {ridersOf, stopOf} from './buses'

/** Kilometres an hour, stops included. */
export const usualSpeed = 24

/** When a parent has read the notice that the bus is near. */
const seenAt = new WeakMap<BusStudentTripEvent, string>()

type Standing = Pick<
  BusTripManifestItem,
  | 'status'
  | 'boarded_at'
  | 'alighted_at'
  | 'notified_at'
  | 'notification_seen_at'
  | 'ready_at'
  | 'bus_at_stop_at'
  | 'not_coming_at'
  | 'no_show_at'
>

/** A student's status on a trip, which follows from the recorded events. */
function standingOf(
  {direction, status, ended_at}: BusTrip,
  events: readonly BusStudentTripEvent[],
): Standing {
  const isReturn = direction === 'RETURN_FROM_SCHOOL'
  const standing: {-readonly [Field in keyof Standing]: Standing[Field]} = {
    status: 'NOT_NOTIFIED',
    boarded_at: null,
    alighted_at: null,
    notified_at: null,
    notification_seen_at: null,
    ready_at: null,
    bus_at_stop_at: null,
    not_coming_at: null,
    no_show_at: null,
  }
  /** Some events come too late to change the status: `from` names the statuses that they can change. */
  const become = (next: BusStudentTripStatus, ...from: BusStudentTripStatus[]) => {
    if (from.length === 0 || from.includes(standing.status)) standing.status = next
  }
  const follow: Record<BusTripEventType, (at: string, event: BusStudentTripEvent) => void> = {
    NEAR_HOME(at, event) {
      const seen = seenAt.get(event) ?? null
      standing.notified_at = at
      standing.notification_seen_at = seen
      const waiting = isReturn ? (['IN_BUS'] as const) : (['NOT_NOTIFIED'] as const)
      become(seen ? 'NOTIFIED_SEEN' : 'NOTIFIED', ...waiting, 'NOTIFIED', 'NOTIFIED_SEEN')
    },
    MANUAL_NOTIFY: (at, event) => follow.NEAR_HOME(at, event),
    READY(at) {
      standing.ready_at = at
      if (!isReturn) become('READY', 'NOT_NOTIFIED', 'NOTIFIED', 'NOTIFIED_SEEN')
    },
    BUS_AT_STOP(at) {
      standing.bus_at_stop_at = at
      become('BUS_AT_STOP')
    },
    BOARDED(at) {
      standing.boarded_at = at
      become('IN_BUS')
    },
    ALIGHTED(at) {
      standing.alighted_at = at
      become('ARRIVED')
    },
    NO_SHOW(at) {
      standing.no_show_at = at
      become('NO_SHOW')
    },
    NOT_COMING(at) {
      standing.not_coming_at = at
      become('NOT_COMING')
    },
  }
  for (const event of events) follow[event.event_type](event.occurred_at, event)
  if (status === 'ENDED' && !isReturn && standing.status === 'IN_BUS') {
    standing.status = 'ARRIVED'
    standing.alighted_at = ended_at
  }
  return standing
}

export const eventsOf = ({BusStudentTripEvent}: School, {id}: BusTrip) =>
  BusStudentTripEvent.where({trip_id: id}).toSorted(by('occurred_at'))

/** The students of a trip with their status, in the order of their stops. */
export function manifestOf(school: School, trip: BusTrip): BusTripManifestItem[] {
  const template = school.BusTripTemplate.find(trip.template_id)
  const events = eventsOf(school, trip)
  const secondsTo = wayAhead(trip)
  const boarded = new Set(
    events.flatMap(({event_type, student_user_id}) => (event_type === 'BOARDED' ? [student_user_id] : [])),
  )
  const isAboard = ({student_user_id}: BusStudent) => boarded.has(student_user_id)
  return (template ? ridersOf(school, template, isAboard) : []).map((rider, index) => {
    const own = events.filter(({student_user_id}) => student_user_id === rider.student_user_id)
    const standing = standingOf(trip, own)
    const isNext = isAhead(trip.direction, standing.status)
    return {
      trip_id: trip.id,
      direction: trip.direction,
      stop_order: index + 1,
      eta_seconds: isNext ? secondsTo(stopOf(rider, trip.direction)) : null,
      student: rider.student,
      bus_student: rider,
      ...standing,
    }
  })
}

/** Whether the bus still has to stop for a child. */
const isAhead = (direction: BusTripDirection, status: BusStudentTripStatus) =>
  direction === 'RETURN_FROM_SCHOOL'
    ? ['IN_BUS', 'NOTIFIED', 'NOTIFIED_SEEN'].includes(status)
    : ['NOT_NOTIFIED', 'NOTIFIED', 'NOTIFIED_SEEN', 'READY', 'BUS_AT_STOP'].includes(status)

/** Adds up the time to one place after another, from the bus on; null while the bus has sent no position. */
function wayAhead({status, last_latitude, last_longitude}: BusTrip) {
  let place = status === 'ACTIVE' ? placeFrom(last_latitude, last_longitude) : undefined
  let kilometres = 0
  return (next: Place | undefined): number | null => {
    if (!place || !next) return null
    kilometres += distance(place, next)
    place = next
    return Math.round((kilometres / usualSpeed) * 3600)
  }
}

/** Null on the way home, which does not end at the school. */
export function schoolEtaOf(school: School, trip: BusTrip): number | null {
  if (trip.status !== 'ACTIVE' || trip.direction === 'RETURN_FROM_SCHOOL') return null
  const secondsTo = wayAhead(trip)
  for (const {bus_student, direction, status} of manifestOf(school, trip)) {
    if (isAhead(direction, status)) secondsTo(stopOf(bus_student, direction))
  }
  return secondsTo(placeOfSchool(school))
}

/** Records an event of a student with the place of the bus, and tells the programs that follow the bus. */
export function recordTripEvent(
  school: School,
  trip: BusTrip,
  rider: BusStudent,
  event_type: BusTripEventType,
  occurred_at = school.service.clock.instant(),
  bus = placeFrom(trip.last_latitude, trip.last_longitude),
): BusStudentTripEvent {
  const {student_user_id} = rider
  const stop = stopOf(rider, trip.direction)
  const event = school.BusStudentTripEvent.add({
    trip_id: trip.id,
    student_user_id,
    event_type,
    occurred_at,
    latitude: bus?.latitude ?? null,
    longitude: bus?.longitude ?? null,
    distance_meters: bus && stop ? Math.round(distance(bus, stop) * 1000) : null,
  })
  tellOfStudent(school, trip, event)
  return event
}

const tellOfStudent = (
  {service}: School,
  {id: trip_id, bus_id}: BusTrip,
  {student_user_id, event_type}: BusStudentTripEvent,
) => service.streams.send(`bus ${bus_id}`, {type: 'BUS_STUDENT_EVENT', trip_id, student_user_id, event_type})

/** A parent has read the notice that the bus is near. */
export function markSeen(school: School, trip: BusTrip, student_user_id: string) {
  const notices = eventsOf(school, trip).filter(
    event =>
      event.student_user_id === student_user_id && ['NEAR_HOME', 'MANUAL_NOTIFY'].includes(event.event_type),
  )
  for (const notice of notices) seenAt.set(notice, school.service.clock.instant())
  if (notices[0]) tellOfStudent(school, trip, notices[0])
}

/** Removes the record that the student does not come. */
export function takeBackAbsence(school: School, trip: BusTrip, {student_user_id}: BusStudent) {
  const own = school.BusStudentTripEvent.where({trip_id: trip.id, student_user_id, event_type: 'NOT_COMING'})
  const removed = own.map(event => school.BusStudentTripEvent.remove(event))
  if (removed[0]) tellOfStudent(school, trip, removed[0])
  return removed.at(-1)
}
