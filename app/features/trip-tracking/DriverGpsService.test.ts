/*
 * Runs the real service and its stores against a scripted device and a server held in memory, on a
 * fake clock. Positions go from the device through the service's queue, which is mirrored in the
 * preferences, and reach the server's map when a ten-second tick or `flushNow` sends them. A
 * restart replaces the device and the service but keeps the preferences and the server, so what
 * comes through must have been stored. Each test switches the server's behaviour between drives
 * and then compares what arrived.
 */
import {afterEach, beforeEach, expect, test, vi} from 'vitest'
import {pointAlong} from '#/components/map/geodesy'
import {BusLocationSharing} from '#/features/trip-tracking/BusLocationSharing'
import {DriverGpsService} from '#/features/trip-tracking/DriverGpsService'
import {GpsQueueStore} from '#/features/trip-tracking/GpsQueueStore'
import {RunningTripMarkerStore} from '#/features/trip-tracking/RunningTripMarkerStore'
import {ScriptedGeolocation} from '#/platform/geolocation/ScriptedGeolocation'
import {preferences} from '#/platform/preferences'
import type {BusRepository} from '#/school/transport/BusRepository'
import {ApiException, AppException, RateLimitedException} from '#/session/AppException'
import {LogoutHooks} from '#/session/LogoutHooks'
import {service} from '#/shell/service'

type Batch = Parameters<BusRepository['submitLocationBatch']>[1]

/** The server's points of the trips. */
class Server {
  trip_status = 'ACTIVE'
  activeTrip: {id: string} | null = {id: 'trip-1'}
  readonly track = new Map<string, Batch[number]>()
  readonly batches: number[] = []
  /** Throws when the server is to refuse a batch. */
  check = (_: Batch): unknown => undefined
  /** The answer is lost on its way. */
  isMute = false

  submitLocationBatch = async (_: string, points: Batch) => {
    // Counted before the check, so `batches` holds attempts, refused ones included.
    this.batches.push(points.length)
    await this.check(points)
    // Keyed by the device's id: a point sent again replaces itself and keeps its place in the
    // order of first arrival.
    for (const point of points) this.track.set(point.client_point_id, point)
    // Thrown after storing, so the service takes the batch for unsent and sends it again.
    if (this.isMute) throw offline()
    return {trip_status: this.trip_status}
  }
  fetchActiveTrip = async () => this.activeTrip
}

const offline = () => new AppException('Check your internet connection', {isNetwork: true})
const refusal = (code: string) => new ApiException(code, {code})

const school = {latitude: 33.5138, longitude: 36.2765}
const marker = new RunningTripMarkerStore()
let device: ScriptedGeolocation
let server: Server
let gps: DriverGpsService
let metres: number

/** A restart: only stored values are left. */
function restart() {
  // The interval of the replaced service would otherwise go on ticking, and send from its own
  // queue beside the new one.
  vi.clearAllTimers()
  device = new ScriptedGeolocation()
  const sharing = new BusLocationSharing(device)
  // The cast is enough because the service calls just the two methods that `Server` has.
  gps = new DriverGpsService(sharing, new GpsQueueStore(), server as unknown as BusRepository, marker)
}

beforeEach(async () => {
  vi.useFakeTimers()
  for (const key of preferences.keys()) await preferences.remove(key)
  server = new Server()
  metres = 0
  restart()
})
afterEach(async () => {
  await gps.stop()
  vi.useRealTimers()
})

/**
 * The async form lets promises settle between timers, so a flush begun by one tick can finish
 * before the next.
 */
const seconds = (count: number) => vi.advanceTimersByTimeAsync(count * 1000)

/** A point every six seconds, at 36 km/h. */
async function drive(points: number) {
  for (let point = 0; point < points; point++) {
    metres += 60
    device.move({
      ...pointAlong(school, 0, metres),
      time: new Date(),
      accuracy: 5,
      speed: -1,
      heading: Number.NaN,
    })
    await seconds(6)
  }
}

test('after a minute without network and a restart no point is missing, and none is there twice', async () => {
  await gps.start('trip-1', 'bus-1', {})
  await drive(5)
  // These points are stored but their answers are lost, so they stay queued and go out a second
  // time under the same ids.
  server.isMute = true
  await drive(5)
  server.isMute = false
  server.check = () => Promise.reject(offline())
  await drive(5)
  restart()
  server.check = () => undefined
  await gps.start('trip-1', 'bus-1', {})
  await drive(5)
  await gps.flushNow()

  const track = [...server.track.values()]
  expect(track).toHaveLength(20)
  const latitudes = track.map(({latitude}) => latitude)
  // The bus drives north, so rising latitudes mean that the points arrived in the order in which
  // they were recorded.
  expect(latitudes).toEqual([...latitudes].sort((one, other) => one - other))
  // An unknown speed is left out, and not sent as a number.
  expect(track[0]).not.toHaveProperty('speed')
  expect(track[0]).not.toHaveProperty('heading')
})

test('who signs out is followed no more, and where he was is no part of the next trip', async () => {
  await gps.start('trip-1', 'bus-1', {})
  server.check = () => Promise.reject(offline())
  await drive(5)
  // Signing out halts the recording but leaves the five unsent points in the preferences.
  // Beginning trip-2 clears them, because they are stored under another trip's id.
  service(LogoutHooks).run()
  expect(gps.tripId).toBeUndefined()
  server.check = () => undefined
  await drive(2)
  await gps.start('trip-2', 'bus-1', {})
  await drive(3)
  await gps.flushNow()
  expect(server.track.size).toBe(3)
})

test('where a bus was reaches the school when its driver is back, though his session ended on the way', async () => {
  await gps.start('trip-1', 'bus-1', {})
  server.check = () => Promise.reject(offline())
  await drive(5)
  service(LogoutHooks).run()
  server.check = () => undefined
  await drive(2)
  expect(server.track.size).toBe(0)
  // The same trip id lets the stored queue be taken up again: five old points and three new ones
  // make 8. The two moves in between were not recorded.
  await gps.start('trip-1', 'bus-1', {})
  await drive(3)
  await gps.flushNow()
  expect(server.track.size).toBe(8)
})

test('a point that the server refuses does not keep the others from it', async () => {
  await gps.start('trip-1', 'bus-1', {})
  server.check = () => Promise.reject(offline())
  await drive(120)
  const bad = JSON.parse(preferences.get('driver_gps_queue')!).points[70].clientPointId
  // Batches with point 70 fail, and each failure halves the size. 0-99 is refused, 0-49 passes,
  // 50-99 and 50-74 are refused, 50-62 passes, 63-75 is refused, 63-69 passes, and sizes 7, 4, 2
  // and 1 then close in on 70. That point is dropped and the flush ends; the next tick sends the
  // remaining 49.
  server.check = points => {
    if (points.some(point => point.client_point_id === bad)) throw refusal('BAD_USER_INPUT')
  }
  await seconds(30)
  expect(server.track.size).toBe(119)
  expect(preferences.get('driver_gps_queue')).toBeUndefined()
})

test('a server that asks for patience gets it', async () => {
  await gps.start('trip-1', 'bus-1', {})
  // The tick at 10 s is refused, so the service keeps quiet until 70 s. The ticks up to 60 s send
  // nothing, and the one at 70 s sends both points.
  server.check = () => Promise.reject(new RateLimitedException('Later', undefined, 60))
  await drive(2)
  expect(server.batches).toHaveLength(1)
  server.check = () => undefined
  await seconds(50)
  expect(server.batches).toHaveLength(1)
  await seconds(20)
  expect(server.track.size).toBe(2)
})

test('a start that is overtaken by a stop or by another trip begins nothing', async () => {
  let answer = (_: 'ok') => {}
  // Keeps the readiness check open until `answer` is called, so that other calls can come in
  // between.
  const ask = () => {
    device.answer = new Promise(resolve => {
      answer = resolve
    })
  }
  ask()
  const stopped = gps.start('trip-1', 'bus-1', {})
  await gps.stop()
  // The check succeeds, but `stop` has changed the generation meanwhile, so the waiting start
  // gives up.
  answer('ok')
  expect(await stopped).toBe(false)
  expect(device.isShared).toBe(false)

  ask()
  const first = gps.start('trip-1', 'bus-1', {})
  const again = gps.start('trip-1', 'bus-1', {})
  // A second start of the trip that is still waiting gets the same promise, and does not overtake
  // the first.
  expect(again).toBe(first)
  const second = gps.start('trip-2', 'bus-2', {})
  answer('ok')
  expect(await Promise.all([first, second])).toEqual([false, true])
  expect(gps.tripId).toBe('trip-2')

  // A trip that cannot be tracked leaves the present one alone.
  device.answer = 'permissionDenied'
  expect(await gps.start('trip-3', 'bus-3', {})).toBe(false)
  await drive(2)
  expect([gps.tripId, server.track.size]).toEqual(['trip-2', 2])
})

test.each([
  ['says so', () => Object.assign(server, {trip_status: 'ENDED'})],
  [
    'knows the trip no more',
    () => Object.assign(server, {check: () => Promise.reject(refusal('NOT_FOUND'))}),
  ],
])('tracking ends for good when the server %s', async (_, end) => {
  await marker.save({tripId: 'trip-1', busId: 'bus-1', label: ''})
  await gps.start('trip-1', 'bus-1', {})
  const ended: string[] = []
  const calls = {onFilterResult() {}, onPosition() {}, onTripEnded: (tripId: string) => ended.push(tripId)}
  gps.attachOwner(calls, calls)
  end()
  await drive(5)
  expect(ended).toEqual(['trip-1'])
  // The first tick sends two points and its answer ends the trip. Sharing stops with it, so the
  // later moves are not recorded and one batch is all there is.
  expect([gps.tripId, device.isShared, marker.read()]).toEqual([undefined, false, undefined])
  expect(preferences.keys()).toEqual([])
  expect(server.batches).toHaveLength(1)
})

test('a bus that stands still asks once a minute whether its trip still runs, unless somebody looks at it', async () => {
  await gps.start('trip-1', 'bus-1', {})
  const page = {onFilterResult() {}, onPosition() {}, onTripEnded() {}}
  gps.attachOwner(page, page)
  server.activeTrip = {id: 'trip-2'}
  // Ten ticks pass, but each one resets the idle count while the owner is active, so the server's
  // other trip goes unnoticed.
  await seconds(100)
  expect(gps.tripId).toBe('trip-1')
  gps.setOwnerActive(page, false)
  await seconds(59)
  expect(gps.tripId).toBe('trip-1')
  // The sixth idle tick since the page was left, at 160 s, asks the server and finds trip-2
  // running instead.
  await seconds(1)
  expect(gps.tripId).toBeUndefined()
})
