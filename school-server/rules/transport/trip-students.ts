import type {Call} from '../../service/Call'
import {secondsBetween} from '../../service/Clock'
import {by} from '../../service/lists'
import type {Rules} from '../../service/Rules'
import {conflict, notFound} from '../../service/refusals'
import type {School} from '../../service/School'
import type {
  BusStudent,
  BusStudentContact,
  BusStudentTripStatus,
  BusTrip,
  BusTripEventType,
  BusTripManifestItem,
  StudentProfile,
} from '../../service/schema.generated'
import {resolveCard} from '../attendance/resolveCard'
import {notify} from '../messages/notify'
import {fullNameOf} from '../people/fullNameOf'
import {studentOfUser} from '../people/scope'
import {busesOfCrew, tripOf} from './buses'
import {manifestOf, markSeen, recordTripEvent, takeBackAbsence} from './manifest'

/** Seconds after boarding in which a second scan of the card does not mean that the student gets off. */
const shortestRide = 120

export const rules: Rules = {
  queries: {
    busTripManifest: (call, {trip_id}) => manifestOf(call.school, tripOf(call, trip_id)),

    busTripStudentContacts(call, {trip_id, student_user_id}) {
      tripOf(call, trip_id)
      return contactsOf(call.school, studentOfUser(call, student_user_id))
    },
  },

  mutations: {
    busStudentNotify: (call, {input}) => record(call, input, 'MANUAL_NOTIFY'),

    busStudentAtStopRecord: (call, {input}) => record(call, input, 'BUS_AT_STOP'),

    busStudentEventRecord: (call, {input}) => record(call, input, input.event_type),

    busStudentNoShowRecord: (call, {input}) => record(call, input, 'NO_SHOW'),

    busStudentNotComingSet: (call, {input}) => record(call, input, 'NOT_COMING'),

    busStudentNotComingCancel(call, {input}) {
      const {school, trip, item} = running(call, input)
      const event = takeBackAbsence(school, trip, item.bus_student)
      if (!event) throw conflict(comesAlready)
      return event
    },

    /** A scan records that the student gets on or, when already on the bus, off. */
    busStudentScanRecord(call, {input}) {
      const trip = operated(call, input.trip_id)
      const {school} = call
      const nothing = {warning: null, event_type: null, student_user_id: null, student: null}
      const {outcome, student} = resolveCard(school, input.value)
      if (!student) return {...nothing, outcome}
      const known = {...nothing, student_user_id: student.user_id, student: student.user}
      if (outcome !== 'OK') return {...known, outcome}
      const item = manifestOf(school, trip).find(one => one.bus_student.student_user_id === student.user_id)
      if (!item) return {...known, outcome: 'NOT_ON_TRIP'}
      const event_type = input.event_type ?? eventOfScan(school, item)
      if (!event_type) return {...known, outcome: 'ALREADY_RECORDED'}
      recordTripEvent(school, trip, item.bus_student, event_type)
      return {...known, outcome: 'OK', event_type, warning: warningOf[item.status] ?? null}
    },
  },

  controls: {
    /**
     * A parent does something about a child on a running trip: `SEEN` reads that the bus is near, `READY` says that
     * the child waits for it, `NOT_COMING` that it stays at home. Without a child it is about the next one.
     */
    answerBusAsParent({schools}, {trip_id, student_user_id, answer}: ParentAnswer) {
      const school = schools.find(({BusTrip}) => BusTrip.find(trip_id))!
      const trip = school.BusTrip.get(trip_id)
      const item = manifestOf(school, trip).find(({status, bus_student}) =>
        student_user_id
          ? bus_student.student_user_id === student_user_id
          : answer === 'SEEN'
            ? status === 'NOTIFIED'
            : status === 'NOT_NOTIFIED' || status === 'NOTIFIED',
      )
      if (!item) throw notFound()
      const {bus_student: rider} = item
      if (answer === 'SEEN') markSeen(school, trip, rider.student_user_id)
      else {
        recordTripEvent(school, trip, rider, answer)
        tellCrew(school, trip, rider, answer)
      }
      return {student_user_id: rider.student_user_id}
    },
  },
}

interface ParentAnswer {
  readonly trip_id: string
  readonly student_user_id?: string
  readonly answer: 'SEEN' | 'READY' | 'NOT_COMING'
}

interface OnTrip {
  readonly trip_id: string
  readonly student_user_id: string
}

/** A trip that the caller may drive, and that is under way. */
function operated(call: Call, id: string) {
  call.requirePermission('BUS_TRIP_OPERATE')
  const trip = tripOf(call, id)
  if (trip.status === 'ENDED') throw conflict(over, 'TRIP_ENDED')
  return trip
}

function running(call: Call, {trip_id, student_user_id}: OnTrip) {
  const trip = operated(call, trip_id)
  const {school} = call
  const item = manifestOf(school, trip).find(one => one.bus_student.student_user_id === student_user_id)
  if (!item) throw notFound(notOnTrip)
  return {school, trip, item}
}

/** Records an event once, even if a double tap or a second phone sends it again. */
function record(call: Call, input: OnTrip, event_type: BusTripEventType) {
  if (event_type === 'BOARDED') {
    const late = boardedBeforeMove(call, input)
    if (late) return late
  }
  const {school, trip, item} = running(call, input)
  const {student_user_id} = input
  const last = school.BusStudentTripEvent.where({trip_id: trip.id, student_user_id}).at(-1)
  if (last?.event_type === event_type && event_type !== 'MANUAL_NOTIFY') return last
  if (item.status === 'ARRIVED') throw conflict(arrivedAlready, 'ALREADY_ARRIVED')
  if (event_type === 'ALIGHTED' && !item.boarded_at) throw conflict(notInBus, 'NOT_IN_BUS')
  return recordTripEvent(school, trip, item.bus_student, event_type)
}

/** Accepts a late report that a student got on, although the office has moved the student to another bus since. */
function boardedBeforeMove(call: Call, {trip_id, student_user_id}: OnTrip) {
  const trip = operated(call, trip_id)
  const {school} = call
  const isListed = manifestOf(school, trip).some(one => one.bus_student.student_user_id === student_user_id)
  const [rider] = school.BusStudent.where({bus_id: trip.bus_id, student_user_id})
  return !isListed && rider ? recordTripEvent(school, trip, rider, 'BOARDED') : undefined
}

function eventOfScan(school: School, item: BusTripManifestItem): BusTripEventType | undefined {
  if (item.status === 'ARRIVED') return undefined
  // A student who was marked as a no-show by mistake can still get on.
  if (!item.boarded_at || item.status === 'NO_SHOW') return 'BOARDED'
  const ride = secondsBetween(item.boarded_at, school.service.clock.instant())
  return item.direction === 'RETURN_FROM_SCHOOL' && ride > shortestRide ? 'ALIGHTED' : undefined
}

const warningOf: {
  readonly [Status in BusStudentTripStatus]?: 'PREVIOUSLY_MARKED_NOT_COMING' | 'PREVIOUSLY_MARKED_NO_SHOW'
} = {NOT_COMING: 'PREVIOUSLY_MARKED_NOT_COMING', NO_SHOW: 'PREVIOUSLY_MARKED_NO_SHOW'}

/** The parents, the main one first, and then the emergency contacts. */
function contactsOf(school: School, {id, user_id}: StudentProfile): BusStudentContact[] {
  const parents = school.ParentStudent.where({student_user_id: user_id}).map(
    ({parent, relationship, is_primary}) => ({
      name: fullNameOf(parent),
      phone: parent.auth?.phone ?? null,
      phone_secondary: null,
      relationship,
      is_primary,
      kind: 'PARENT' as const,
      priority: null,
    }),
  )
  const others = school.EmergencyContact.where({student_profile_id: id}).toSorted(by('priority'))
  return [
    ...parents.sort((one, other) => Number(other.is_primary) - Number(one.is_primary)),
    ...others.map(({name, phone, phone_secondary, relationship, priority}) => ({
      ...{name, phone, phone_secondary, relationship, priority},
      is_primary: false,
      kind: 'EMERGENCY' as const,
    })),
  ]
}

/** Tells the crew of the bus what a parent has answered. */
function tellCrew(school: School, trip: BusTrip, rider: BusStudent, answer: 'READY' | 'NOT_COMING') {
  const crew = school.User.all.filter(user => busesOfCrew(school, user).has(trip.bus_id))
  const name = fullNameOf(rider.student)
  notify(school, crew, {
    title:
      answer === 'READY'
        ? {ar: `${name}: بانتظار الحافلة`, en: `Waiting for the bus: ${name}`}
        : {ar: `${name}: بلا حافلة اليوم`, en: `Not coming today: ${name}`},
    category: 'BUS',
    event: answer === 'READY' ? 'bus.student_ready' : 'bus.student_not_coming',
    entity_type: 'bus_trip',
    entity_id: trip.id,
    target_student_user_id: rider.student_user_id,
  })
}

const over = {ar: 'انتهت هذه الرحلة', en: 'This trip has ended'}
const notOnTrip = {ar: 'هذا الطالب ليس في هذه الرحلة', en: 'This student is not on this trip'}
const arrivedAlready = {ar: 'وصل هذا الطالب من قبل', en: 'This student has arrived already'}
const notInBus = {ar: 'هذا الطالب ليس في الحافلة', en: 'This student is not on the bus'}
const comesAlready = {
  ar: 'لم يُسجَّل «بلا حافلة اليوم» لهذا الطالب',
  en: 'This student was not marked as not coming',
}
