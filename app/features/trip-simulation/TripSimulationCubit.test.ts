/*
 * Drives the trip cubit under fake timers along a straight road, with students at 1, 2 and 3 km
 * and the school at 4 km. The road planner handed to it returns its waypoints as the road and
 * notes their number, which shows when a road was planned anew and for how many stops. The tests
 * let time pass, record students in between and check the state. At 10 m a second, times follow
 * from distances: 1000 m take 100 s.
 */
import {afterEach, beforeEach, expect, test, vi} from 'vitest'
import type {BusTripDirection} from '#/api/types.generated'
import {pointAlong} from '#/components/map/geodesy'
import {type TripSimulationConfig, TripSimulationCubit} from '#/features/trip-simulation/TripSimulationCubit'
import type {MapPoint} from '#/platform/map/MapPoint'
import type {BusStudent} from '#/school/transport/records'

const start = {latitude: 33.5138, longitude: 36.2765}
const at = (metres: number) => pointAlong(start, 0, metres)

/** Students along a straight road, at these distances; the last one has no place. */
const students = [1000, 2000, 3000, undefined].map((metres, index) => {
  const point = metres === undefined ? undefined : at(metres)
  return {
    student_user_id: `student-${index + 1}`,
    student: {first_name: `${index + 1}`, last_name: ''},
    student_profile: null,
    home_latitude: point?.latitude ?? null,
    home_longitude: point?.longitude ?? null,
  } as BusStudent
})

const roads: number[] = []
const planRoad = async (path: readonly MapPoint[]) => {
  roads.push(path.length)
  // Each waypoint is its own place in the road. The cubit cuts off the first, where the bus is,
  // and the school's.
  return {path, legEnds: path.map((_, index) => index)}
}

beforeEach(() => vi.useFakeTimers())
afterEach(() => vi.useRealTimers())

/** At 36 km/h, which is 10 m in a second. */
async function rehearse(direction: BusTripDirection, more: Partial<TripSimulationConfig> = {}) {
  // The list is shared by the tests, so it is emptied before the cubit plans its first road.
  roads.length = 0
  const config = {title: '', direction, students, startPoint: start, speedKmh: 36, schoolPoint: at(4000)}
  const trip = new TripSimulationCubit({...config, notifiesItself: false, ...more}, planRoad)
  await trip.prepareRoute()
  // The async form also lets promises settle between timers, as a replanned road must before the
  // bus can drive on it.
  const drive = (seconds: number) => vi.advanceTimersByTimeAsync(seconds * 1000)
  const statuses = () => trip.state.stops.map(({status}) => status)
  return {trip, drive, statuses}
}

test('a trip to school stops for each student, passes whom it need not stop for, and ends at the school', async () => {
  const {trip, drive, statuses} = await rehearse('GO_TO_SCHOOL')
  expect(trip.state).toMatchObject({schoolEtaSeconds: 400, nextStopId: 'student-1'})
  await drive(200)
  expect(trip.state.bus).toMatchObject({phase: 'holding', heldStop: 0})

  // Recorded for a later student while the bus stands: the road is planned anew once it drives.
  trip.record('student-2', 'notComing')
  await drive(10)
  // The start, three homes and the school; while the bus stands, no new road is planned.
  expect(roads).toEqual([5])
  trip.record('student-1', 'board')
  await drive(1)
  expect(roads).toEqual([5, 3])
  expect(trip.state.nextStopId).toBe('student-3')
  await drive(250)
  expect(trip.state.bus?.phase).toBe('holding')
  trip.record('student-3', 'noShow')
  await drive(50)
  expect(trip.state).toMatchObject({nextStopId: undefined, isOver: false})
  await drive(100)
  expect(trip.state).toMatchObject({isOver: true, bus: {phase: 'finished'}})
  // The first student was aboard and arrives as the trip ends. The fourth has no stop, so his
  // status stays as it began.
  expect(statuses()).toEqual(['ARRIVED', 'NOT_COMING', 'NO_SHOW', 'NOT_NOTIFIED'])
})

test('a way home begins with all aboard; whose absence is cancelled gets the stop back', async () => {
  const {trip, drive, statuses} = await rehearse('RETURN_FROM_SCHOOL')
  expect(statuses()).toEqual(['IN_BUS', 'IN_BUS', 'IN_BUS', 'IN_BUS'])
  expect(trip.state.schoolEtaSeconds).toBeUndefined()
  trip.record('student-2', 'notComing')
  await drive(1)
  trip.record('student-2', 'cancelAbsence')
  await drive(1)
  // The school is no waypoint on the way home: the start with three homes, then with two, then
  // with three again.
  expect(roads).toEqual([4, 3, 4])
  for (const student of ['student-1', 'student-2', 'student-3']) {
    await drive(110)
    expect(trip.state.nextStopId).toBe(student)
    trip.record(student, 'alight')
  }
  await drive(1)
  expect(trip.state.isOver).toBe(true)
  expect(statuses()).toEqual(['ARRIVED', 'ARRIVED', 'ARRIVED', 'IN_BUS'])
})

test.each([
  [{}, 500],
  [{notifyMinutes: 1}, 600],
  [{notifyKm: 0.7, notifyMinutes: 1}, 700],
])('with %o parents hear of the bus when it is %d m away', async (settings, metres) => {
  const {trip, drive, statuses} = await rehearse('GO_TO_SCHOOL', {notifiesItself: true, ...settings})
  // For 500 m this is 49 s, which leaves the bus 510 m away; the second after the pause brings it
  // to 500 m, which counts as near. Of two settings the farther one holds: 700 m against the 600 m
  // driven in a minute.
  await drive((1000 - metres) / 10 - 1)
  expect(statuses()[0]).toBe('NOT_NOTIFIED')
  trip.togglePause()
  await drive(60)
  expect(statuses()[0]).toBe('NOT_NOTIFIED')
  trip.togglePause()
  await drive(1)
  expect(statuses().slice(0, 2)).toEqual(['NOTIFIED', 'NOT_NOTIFIED'])
})
