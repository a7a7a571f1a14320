import {addBuses} from '../../sample/buses'
import {addBusFees} from '../../sample/fees'
import {page} from '../../service/lists'
import type {Rules} from '../../service/Rules'
import {conflict, filled, invalid} from '../../service/refusals'
import type {School} from '../../service/School'
import type {BusStudent} from '../../service/schema.generated'
import {matchesSearch} from '../../service/text'
import {studentOfUser} from '../people/scope'
import {busesOf, busOf, ridersOf, ridesAlong, templateOf} from './buses'

export const rules: Rules = {
  computed: {
    Bus: {
      staff: ({id}, {BusStaff}) => BusStaff.where({bus_id: id}),
      students: ({id}, {BusStudent}) => BusStudent.where({bus_id: id}).filter(ridesAlong),
      trip_templates: ({id}, {BusTripTemplate}) => BusTripTemplate.where({bus_id: id}),
      active_trip: ({id}, {BusTrip}) => BusTrip.where({bus_id: id, status: 'ACTIVE'})[0] ?? null,
      trips_count: ({trip_templates}) => trip_templates.length,
      avg_students_per_trip: ({trip_templates: rides}) =>
        rides.length > 0 ? rides.reduce((sum, ride) => sum + ride.students_count, 0) / rides.length : null,
      resolved_notify_mode({auto_notify_enabled}, {settings: {bus_notify_mode}}) {
        if (bus_notify_mode !== 'PER_BUS') return bus_notify_mode
        return auto_notify_enabled ? 'AUTO' : 'MANUAL'
      },
    },
    BusTripTemplate: {
      staff: ({id}, {BusTemplateStaff}) => BusTemplateStaff.where({template_id: id}),
      students_count: (ride, school) => ridersOf(school, ride).length,
    },
    BusStudent: {
      student_profile: ({student_user_id}, {StudentProfile}) =>
        StudentProfile.where({user_id: student_user_id})[0] ?? null,
    },
  },

  queries: {
    busList(call, {input}) {
      const {search, is_active} = input?.filter ?? {}
      const found = busesOf(call).filter(
        bus =>
          (is_active ?? bus.is_active) === bus.is_active &&
          matchesSearch(search, [bus.name, bus.plate_number, ...bus.trip_templates.map(({name}) => name)]),
      )
      return page(found, input)
    },

    busGet: (call, {id}) => busOf(call, id),

    busTripTemplateList: (call, {bus_id}) => busOf(call, bus_id).trip_templates,

    busTemplateStudentList(call, {template_id}) {
      const template = templateOf(call, template_id)
      return ridersOf(call.school, template).map((rider, index) => onRide(rider, index + 1))
    },
  },

  mutations: {
    /** Also deletes the past trips of the bus. */
    busDelete(call, {id}) {
      call.requirePermission('BUS_MANAGE')
      const {school} = call
      const bus = busOf(call, id)
      if (bus.active_trip) throw conflict(underWay)
      const filter = {bus_id: id}
      for (const {id: trip_id} of school.BusTrip.where(filter)) {
        school.BusStudentTripEvent.removeWhere({trip_id})
        school.BusLocation.removeWhere({trip_id})
      }
      for (const records of [school.BusTrip, school.BusStudent, school.BusStaff, school.BusTemplateStaff]) {
        records.removeWhere(filter)
      }
      school.BusTripTemplate.removeWhere(filter)
      return school.Bus.remove(school.Bus.get(id))
    },

    busTripTemplateCreate(call, {input}) {
      call.requirePermission('BUS_MANAGE', 'BUS_TRIP_OPERATE')
      const {id} = busOf(call, input.bus_id)
      const name = filled('name', input.name)
      return call.school.BusTripTemplate.add({...input, bus_id: id, name, is_active: true})
    },

    busTemplateStudentReorder(call, {input: {template_id, ordered_ids}}) {
      call.requirePermission('BUS_STUDENT_ASSIGN', 'BUS_MANAGE', 'BUS_TRIP_OPERATE')
      const {school} = call
      const template = templateOf(call, template_id)
      const riders = ridersOf(school, template)
      const ordered = ordered_ids.map(id => riders.find(rider => rider.id === id))
      if (
        ordered.length !== riders.length ||
        new Set(ordered).size !== riders.length ||
        ordered.includes(undefined)
      ) {
        throw invalid('ordered_ids', othersRideNow)
      }
      // `stop_order` counts on the way to school; the way home is the same backwards.
      const toSchool = template.direction === 'RETURN_FROM_SCHOOL' ? ordered.toReversed() : ordered
      for (const [index, rider] of toSchool.entries()) {
        school.BusStudent.change(school.BusStudent.get(rider!.id), {stop_order: index + 1})
      }
      return ridersOf(school, template).map((rider, index) => onRide(rider, index + 1))
    },

    busStudentHomePointSet(call, {input: {bus_student_id, ...point}}) {
      call.requirePermission('BUS_STUDENT_ASSIGN', 'BUS_MANAGE', 'BUS_TRIP_OPERATE')
      const {school} = call
      const rider = school.BusStudent.get(bus_student_id)
      busOf(call, rider.bus_id)
      // The student's home is the stop, so it changes too.
      if (rider.student_profile)
        school.StudentProfile.change(school.StudentProfile.get(rider.student_profile.id), point)
      return school.BusStudent.change(rider, point)
    },

    /**
     * A student who gets a place on a ride gets one on the paired ride too. Nobody rides two buses in one direction:
     * the student leaves the others.
     */
    busTemplateStudentAssign(call, {input}) {
      call.requirePermission('BUS_STUDENT_ASSIGN', 'BUS_MANAGE')
      const {school} = call
      const {template_id, student_user_id, ...stop} = input
      const ride = school.BusTripTemplate.get(template_id)
      const {id: bus_id} = busOf(call, ride.bus_id)
      const student = studentOfUser(call, student_user_id)
      const enrollment = {student_user_id, mode: 'BUS', academic_year_id: school.presentYear.id} as const
      if (school.StudentEnroll.count(enrollment) === 0) throw conflict(notEnrolled, 'BUS_ENROLLMENT_REQUIRED')
      const rides = [ride, school.BusTripTemplate.find(ride.paired_template_id)].filter(one => !!one)
      for (const rider of school.BusStudent.where({student_user_id})) {
        const left = rider.template_memberships.filter(
          place =>
            !rides.some(({id}) => id === place.template_id) &&
            rides.some(({direction}) => direction === place.direction),
        )
        for (const place of left) leaveRide(school, rider, place.template_id)
      }
      const memberships = rides.map(({id, direction}) => ({template_id: id, direction}))
      const [rider] = school.BusStudent.where({bus_id, student_user_id})
      if (!rider) {
        const {home_latitude, home_longitude} = student
        const stop_order = school.BusStudent.count({bus_id}) + 1
        return school.BusStudent.add({
          ...{bus_id, student_user_id, home_latitude, home_longitude, stop_order},
          ...stop,
          template_memberships: memberships,
        })
      }
      const others = rider.template_memberships.filter(one => !rides.some(({id}) => id === one.template_id))
      return school.BusStudent.change(rider, {...stop, template_memberships: [...others, ...memberships]})
    },

    busTemplateStudentRemove(call, {input: {template_id, bus_student_id}}) {
      call.requirePermission('BUS_STUDENT_ASSIGN', 'BUS_MANAGE')
      const rider = call.school.BusStudent.get(bus_student_id)
      busOf(call, rider.bus_id)
      return leaveRide(call.school, rider, template_id)
    },
  },

  controls: {
    /** Sends an event to everybody who watches a bus: `{bus_id: 'bus-1', event: {type: 'BUS_TRIP_ENDED', ...}}`. */
    sendBusEvent: ({streams}, {bus_id, event}: {bus_id: string; event: {type: string}}) =>
      streams.send(`bus ${bus_id}`, event),
  },

  sample({full, busesOnly}) {
    addBuses(full)
    addBusFees(full)
    addBuses(busesOnly)
  },
}

/** A student who leaves the ride to school also leaves the paired ride home. */
function leaveRide(school: School, {id}: BusStudent, template_id: string): BusStudent {
  const ride = school.BusTripTemplate.find(template_id)
  const left = [template_id, ride?.direction === 'GO_TO_SCHOOL' && ride.paired_template_id]
  const rider = school.BusStudent.get(id)
  return school.BusStudent.change(rider, {
    template_memberships: rider.template_memberships.filter(place => !left.includes(place.template_id)),
  })
}

/** Counts the student's stop from the beginning of this ride. */
const onRide = (rider: BusStudent, stop_order: number): BusStudent =>
  Object.create(rider, {stop_order: {value: stop_order, enumerable: true}})

const othersRideNow = {
  ar: 'تغيّر طلاب هذه الرحلة. حدّث القائمة وأعد ترتيبها.',
  en: 'The students of this trip have changed. Load the list again and put it in order.',
}

const notEnrolled = {
  ar: 'هذا الطالب غير مسجّل في خدمة النقل',
  en: 'This student is not enrolled for the bus service',
}
const underWay = {ar: 'هذه الحافلة في رحلة الآن', en: 'This bus is on a trip now'}
