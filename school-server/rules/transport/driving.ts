/*
 * Carries a trip from its start through its positions to its end, and tells the people concerned.
 * New points pass through `takePoints`, which stores them and lets `moveBus` update the trip's
 * last place; `tellWhoIsNear` then works from that place, so it has to run afterwards. Speeding is
 * handled apart from this: `overspeedOf` derives the stretches from the path, and `tellOfSpeed`
 * reports those that are new. Programs that follow the bus get stream messages, whereas the
 * general supervisors get notifications.
 */
import {secondsBetween} from '../../service/Clock'
import {by} from '../../service/lists'
import {distance, type Place, placeFrom} from '../../service/places'
import type {School} from '../../service/School'
import type {
  BusLocation,
  BusLocationBatchSubmitInputPoints,
  BusTrip,
  BusTripOverspeed,
  BusTripStartInput,
  BusTripTemplate,
  User,
} from '../../service/schema.generated'
import {notify} from '../messages/notify'
import {stopOf} from './buses'
import {manifestOf, recordTripEvent, schoolEtaOf} from './manifest'

/** Starts a trip, and tells the programs that follow the bus. */
export function startTrip(
  school: School,
  {id, bus_id, direction}: BusTripTemplate,
  driver: User,
  {start_latitude, start_longitude, start_recorded_at}: Partial<BusTripStartInput> = {},
  started_at = school.service.clock.instant(),
): BusTrip {
  // The starting place also serves as the last known place, so arrival times can be worked out
  // before the first point comes in. Without it they stay null.
  const place = {latitude: start_latitude ?? null, longitude: start_longitude ?? null}
  const trip = school.BusTrip.add({
    bus_id,
    template_id: id,
    direction,
    status: 'ACTIVE',
    started_at,
    started_by_user_id: driver.id,
    start_latitude: place.latitude,
    start_longitude: place.longitude,
    start_recorded_at: start_recorded_at ?? null,
    last_latitude: place.latitude,
    last_longitude: place.longitude,
    last_location_at: start_recorded_at ?? null,
  })
  school.service.streams.send(`bus ${bus_id}`, {type: 'BUS_TRIP_STARTED', trip_id: trip.id, direction})
  return trip
}

/**
 * Besides closing the record, this informs the followers of the bus and the office. `closeTrip`
 * alone does neither.
 */
export function endTrip(school: School, trip: BusTrip, auto_closed = false): BusTrip {
  const ended = closeTrip(school, trip, school.service.clock.instant(), auto_closed)
  school.service.streams.send(`bus ${trip.bus_id}`, {type: 'BUS_TRIP_ENDED', trip_id: trip.id})
  tellOffice(school, trip, 'bus.trip_ended', {
    ar: `انتهت رحلة ${trip.bus.name}`,
    en: `The trip of ${trip.bus.name} has ended`,
  })
  return ended
}

/**
 * The last place stays on the trip and only the speed is cleared. `ended_at` also becomes the
 * arrival time of students who were still on the bus on the way to school.
 */
export const closeTrip = ({BusTrip}: School, trip: BusTrip, ended_at: string, auto_closed = false): BusTrip =>
  BusTrip.change(trip, {status: 'ENDED', ended_at, auto_closed, last_speed_kmh: null})

/** Tells the general supervisors what happened on a trip. */
function tellOffice(school: School, trip: BusTrip, event: string, title: {ar: string; en: string}) {
  const about = {category: 'BUS', entity_type: 'bus_trip', entity_id: trip.id} as const
  notify(school, school.User.where({role: 'GENERAL_SUPERVISOR'}), {title, event, ...about})
}

/**
 * How many stretches of each trip have been reported. The key is the trip object itself, and the
 * counts live in memory only, so they do not outlast the process.
 */
const toldOfSpeed = new WeakMap<BusTrip, number>()

/** Tells the general supervisors once of each stretch on which the bus was too fast. */
export function tellOfSpeed(school: School, trip: BusTrip) {
  // With 2 stretches told and 3 present, `slice(2)` leaves the third. For a trip not seen before,
  // `slice(undefined)` leaves them all.
  const stretches = trip.overspeed_events.slice(toldOfSpeed.get(trip))
  toldOfSpeed.set(trip, trip.overspeed_events.length)
  for (const {max_speed_kmh} of stretches) {
    const speed = Math.round(max_speed_kmh)
    tellOffice(school, trip, 'bus.overspeed', {
      ar: `${trip.bus.name} تجاوزت السرعة المسموحة: ${speed} كم/سا`,
      en: `Speeding (${speed} km/h): ${trip.bus.name}`,
    })
  }
}

export function moveBus(
  school: School,
  trip: BusTrip,
  {latitude, longitude}: Place,
  speed_kmh: number | null,
  recorded_at = school.service.clock.instant(),
) {
  // Must come before the message below, because `schoolEtaOf` reads the last place from the trip.
  school.BusTrip.change(trip, {
    last_latitude: latitude,
    last_longitude: longitude,
    last_location_at: recorded_at,
    last_speed_kmh: speed_kmh,
  })
  school.service.streams.send(`bus ${trip.bus_id}`, {
    type: 'BUS_LOCATION',
    trip_id: trip.id,
    latitude,
    longitude,
    recorded_at,
    school_eta_seconds: schoolEtaOf(school, trip),
    speed_kmh,
  })
}

/** Stores the points that a driver's phone has recorded. Points that the phone sends again are known by their ids. */
export function takePoints(
  school: School,
  trip: BusTrip,
  points: readonly BusLocationBatchSubmitInputPoints[],
): number {
  const {BusLocation} = school
  const trip_id = trip.id
  let stored = 0
  for (const point of points) {
    // Points added earlier in this loop are counted too, so an id that occurs twice in one batch
    // is stored once.
    if (BusLocation.count({trip_id, client_point_id: point.client_point_id}) > 0) continue
    // Brings all times into the same UTC form, so that comparing them as strings puts them in
    // order of time: 10:00 at +03:00 becomes 07:00 with a Z.
    BusLocation.add({...point, trip_id, recorded_at: new Date(point.recorded_at).toISOString()})
    stored++
  }
  const last = BusLocation.where({trip_id}).toSorted(by('recorded_at')).at(-1)
  // `last` is the newest of all stored points, not of this batch. A late batch of older points is
  // stored, but does not move the bus back.
  if (stored > 0 && last && last.recorded_at > (trip.last_location_at ?? '')) {
    // Turns metres a second into km/h, so 5 becomes 18. An unknown speed stays null and does not
    // become 0.
    moveBus(school, trip, last, last.speed === null ? null : last.speed * 3.6, last.recorded_at)
  }
  return stored
}

/** Tells parents that the bus is near, unless the driver does that. */
export function tellWhoIsNear(school: School, trip: BusTrip) {
  const {bus_auto_notify_km: near, bus_auto_notify_minutes: soon} = school.settings
  const bus = placeFrom(trip.last_latitude, trip.last_longitude)
  if (!bus || trip.bus.resolved_notify_mode !== 'AUTO') return
  // The status a student has before the notice. Recording NEAR_HOME changes it to NOTIFIED, so the
  // next batch passes the student over and parents are told once.
  const waiting = trip.direction === 'RETURN_FROM_SCHOOL' ? 'IN_BUS' : 'NOT_NOTIFIED'
  for (const {status, eta_seconds, bus_student} of manifestOf(school, trip)) {
    const stop = stopOf(bus_student, trip.direction)
    if (status !== waiting || !stop) continue
    // A setting of null switches its test off, and either test is enough. This one takes the
    // direct distance to the stop, while the ETA adds up the way through the stops before it. At
    // 24 km/h, 5 minutes correspond to 2 km of that way.
    const isNear = near !== null && distance(bus, stop) <= near
    const isSoon = soon !== null && eta_seconds !== null && eta_seconds <= soon * 60
    if (isNear || isSoon) recordTripEvent(school, trip, bus_student, 'NEAR_HOME')
  }
}

/** The stretches on which a bus was too fast for longer than a moment. */
export function overspeedOf(
  {settings}: School,
  trip: BusTrip,
  points: readonly BusLocation[],
): BusTripOverspeed[] {
  const {bus_max_speed_kmh: limit_kmh, bus_overspeed_min_seconds, bus_overspeed_reset_seconds} = settings
  if (limit_kmh === null) return []
  const stretches: {-readonly [Field in keyof BusTripOverspeed]: BusTripOverspeed[Field]}[] = []
  for (const {speed, recorded_at, latitude, longitude} of points) {
    const kmh = (speed ?? 0) * 3.6
    // Driving at exactly the limit is allowed, and a point without a speed counts as 0. Slower
    // points are skipped without closing a stretch; only the time between two fast points does
    // that.
    if (kmh <= limit_kmh) continue
    const last = stretches.at(-1)
    const highest = {
      max_speed_kmh: kmh,
      max_at: recorded_at,
      max_latitude: latitude,
      max_longitude: longitude,
    }
    // With a limit of 80, a reset of 60 seconds and a minimum of 20, take 90 km/h at 0 seconds,
    // 108 at 30 and 95 at 200. The first two join into one stretch with a maximum of 108. The
    // third comes 170 seconds later and opens another, which lasts 0 seconds and is dropped at the
    // end.
    if (last && secondsBetween(last.last_over_at, recorded_at) <= bus_overspeed_reset_seconds) {
      last.last_over_at = recorded_at
      if (kmh > last.max_speed_kmh) Object.assign(last, highest)
    } else {
      // Numbered before short stretches are filtered out, so the ids in the result can have gaps.
      const id = `${trip.id}-over-${stretches.length + 1}`
      stretches.push({id, started_at: recorded_at, last_over_at: recorded_at, limit_kmh, ...highest})
    }
  }
  return stretches.filter(
    ({started_at, last_over_at}) => secondsBetween(started_at, last_over_at) >= bus_overspeed_min_seconds,
  )
}
