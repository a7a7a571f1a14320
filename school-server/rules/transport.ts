import {busesOf, busOf, ridersOf} from '../buses'
import {backwards, by, page} from '../lists'
import type {Rules} from '../Rules'
import {addBuses} from '../sample/buses'
import {driveBuses} from '../sample/driveBuses'
import {studentOfUser} from '../scope'
import {matchesSearch} from '../text'

export const rules: Rules = {
  computed: {
    Bus: {
      staff: ({id}, {BusStaff}) => BusStaff.where({bus_id: id}),
      students: ({id}, {BusStudent}) => BusStudent.where({bus_id: id}),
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

    busTripList(call, {input}) {
      const {date_from, date_to, ...filter} = input?.filter ?? {}
      const {school} = call
      const buses = new Set(busesOf(call))
      const found = school.BusTrip.where(filter).filter(({bus, started_at}) => {
        const day = date_from || date_to ? school.dayOf(started_at) : ''
        return buses.has(bus) && day >= (date_from ?? '') && day <= (date_to ?? day)
      })
      return page(found, input, backwards(by('started_at')))
    },

    busTripTemplateList: (call, {bus_id}) => busOf(call, bus_id).trip_templates,

    busTripActive: (call, {bus_id}) => busOf(call, bus_id).active_trip,
  },

  mutations: {
    /** A place on the way to school is one on the way home too, where the two rides belong together. */
    busTemplateStudentAssign(call, {input}) {
      call.requirePermission('BUS_STUDENT_ASSIGN', 'BUS_MANAGE')
      const {school} = call
      const {template_id, student_user_id, ...stop} = input
      const ride = school.BusTripTemplate.get(template_id)
      const {id: bus_id} = busOf(call, ride.bus_id)
      const student = studentOfUser(call, student_user_id)
      const rides = [ride, school.BusTripTemplate.find(ride.paired_template_id)].filter(one => !!one)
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
  },

  controls: {
    /** Sends an event to everybody who watches a bus: `{bus_id: 'bus-1', event: {type: 'BUS_TRIP_ENDED', ...}}`. */
    sendBusEvent: ({streams}, {bus_id, event}: {bus_id: string; event: {type: string}}) =>
      streams.send(`bus ${bus_id}`, event),
  },

  asTimePasses: driveBuses,

  sample({full, busesOnly}) {
    addBuses(full)
    addBuses(busesOnly)
  },
}
