/*
 * Answers the queries and mutations about bus trips, and looks after active trips as time passes.
 * Each request first finds its bus or trip through `busOf`, `tripOf` or `busesOf`, which limit
 * drivers to their own buses; the changes themselves are left to the functions in `driving`.
 * Positions come in through `busLocationBatchSubmit` and are read back through `pathOf`, which
 * serves both the location list and the speeding stretches.
 */
import {driveBuses, samplePathOf} from '../../sample/driveBuses'
import {secondsBetween} from '../../service/Clock'
import {backwards, by, page} from '../../service/lists'
import type {Rules} from '../../service/Rules'
import {conflict} from '../../service/refusals'
import type {School} from '../../service/School'
import type {BusLocation, BusTrip} from '../../service/schema.generated'
import {busesOf, busOf, tripOf} from './buses'
import {endTrip, overspeedOf, startTrip, takePoints, tellOfSpeed, tellWhoIsNear} from './driving'
import {eventsOf, schoolEtaOf} from './manifest'

/** Seconds without a position of the bus, after which the service ends a trip that its driver forgot. */
const patience = 4 * 60 * 60

export const rules: Rules = {
  computed: {
    BusTrip: {
      events: (trip, school) => eventsOf(school, trip),
      school_eta_seconds: (trip, school) => schoolEtaOf(school, trip),
      // Derived from the whole path, not stored. `tellOfSpeed` reads this field to find stretches
      // that it has not reported yet.
      overspeed_events: (trip, school) => overspeedOf(school, trip, pathOf(school, trip)),
    },
  },

  queries: {
    busTripList(call, {input}) {
      const {date_from, date_to, ...filter} = input?.filter ?? {}
      const {school} = call
      const buses = new Set(busesOf(call))
      const found = school.BusTrip.where(filter).filter(({bus, started_at}) => {
        // Without dates the day is an empty string, which passes both comparisons below, so
        // `dayOf` is not needed. With only `date_from`, the day is compared with itself as the
        // upper bound and passes.
        const day = date_from || date_to ? school.dayOf(started_at) : ''
        return buses.has(bus) && day >= (date_from ?? '') && day <= (date_to ?? day)
      })
      return page(found, input, backwards(by('started_at')))
    },

    busTripGet: (call, {id}) => tripOf(call, id),

    busTripActive: (call, {bus_id}) => busOf(call, bus_id).active_trip,

    busLocationList(call, {input}) {
      const {trip_id, sample_seconds} = input.filter
      const path = pathOf(call.school, tripOf(call, trip_id))
      let last: string | undefined
      const sampled = path.filter(({recorded_at}) => {
        // Measures from the last point kept, not from the last one seen. With `sample_seconds` 30,
        // points at 0, 10, 30, 50 and 60 seconds leave 0, 30 and 60. Without a value, or with 0,
        // all points stay.
        if (last && sample_seconds && secondsBetween(last, recorded_at) < sample_seconds) return false
        last = recorded_at
        return true
      })
      return page(sampled, input)
    },
  },

  mutations: {
    busTripStart(call, {input}) {
      call.requirePermission('BUS_TRIP_OPERATE')
      const {school, user} = call
      const template = school.BusTripTemplate.get(input.template_id)
      const bus = busOf(call, template.bus_id)
      // Comes before the check for inactive buses and rides, so a bus that is under way gives
      // TRIP_ALREADY_ACTIVE in either case.
      if (bus.active_trip) throw conflict(underWay, 'TRIP_ALREADY_ACTIVE')
      if (!bus.is_active || !template.is_active) throw conflict(outOfUse)
      return startTrip(school, template, user, input)
    },

    busTripEnd(call, {id}) {
      call.requirePermission('BUS_TRIP_OPERATE')
      const trip = tripOf(call, id)
      if (trip.status === 'ENDED') throw conflict(overAlready, 'TRIP_ENDED')
      return endTrip(call.school, trip)
    },

    busLocationBatchSubmit(call, {input: {trip_id, points}}) {
      call.requirePermission('BUS_TRIP_OPERATE')
      const {school} = call
      const trip = tripOf(call, trip_id)
      // Points for an ended trip are not an error: the phone gets `accepted: false` with the
      // status, and nothing is stored.
      const accepted = trip.status === 'ACTIVE'
      const stored_count = accepted ? takePoints(school, trip, points) : 0
      if (stored_count > 0) tellWhoIsNear(school, trip)
      return {accepted, stored_count, trip_status: trip.status, server_time: school.service.clock.instant()}
    },
  },

  asTimePasses(school) {
    driveBuses(school)
    const now = school.service.clock.instant()
    for (const trip of school.BusTrip.where({status: 'ACTIVE'})) {
      // A trip that never had a position is measured from its start. At exactly 14400 seconds it
      // still stays open.
      if (secondsBetween(trip.last_location_at ?? trip.started_at, now) > patience) {
        endTrip(school, trip, true)
      } else tellOfSpeed(school, trip)
    }
  },
}

/**
 * A sample path takes the place of stored points. Those are sorted because batches can arrive
 * late, while sampling and `overspeedOf` compare each point with an earlier one.
 */
const pathOf = (school: School, trip: BusTrip): readonly BusLocation[] =>
  samplePathOf(school, trip) ?? school.BusLocation.where({trip_id: trip.id}).toSorted(by('recorded_at'))

const underWay = {ar: 'هذه الحافلة في رحلة الآن', en: 'This bus is on a trip already'}
const outOfUse = {ar: 'هذه الرحلة متوقفة', en: 'This trip is inactive'}
const overAlready = {ar: 'انتهت هذه الرحلة من قبل', en: 'This trip has ended already'}
