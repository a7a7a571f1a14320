import {afterEach, beforeEach, expect, test, vi} from 'vitest'
import {FloatingCubit} from '#/components/floating/FloatingCubit'
import {BusTripCubit} from '#/features/bus-trip/BusTripCubit'
import {StudentRecordings} from '#/features/bus-trip/StudentRecordings'
import {UndoCountdown} from '#/features/bus-trip/UndoCountdown'
import {BusLocationSharing} from '#/features/trip-tracking/BusLocationSharing'
import {DriverGpsService} from '#/features/trip-tracking/DriverGpsService'
import {GpsQueueStore} from '#/features/trip-tracking/GpsQueueStore'
import {RunningTripMarkerStore} from '#/features/trip-tracking/RunningTripMarkerStore'
import {ScriptedGeolocation} from '#/platform/geolocation/ScriptedGeolocation'
import {keepAwakeHolders} from '#/platform/keep-awake'
import {lifecycle} from '#/platform/lifecycle'
import type {SchoolSettingsRepository} from '#/school/school-settings/SchoolSettingsRepository'
import type {BusRepository} from '#/school/transport/BusRepository'
import type {BusTripRecord} from '#/school/transport/records'
import {ApiException, AppException} from '#/session/AppException'
import type {BusLiveEvent} from '#/session/BusEventStream'
import {SessionCubit} from '#/session/SessionCubit'
import {forgetServices, provideService, service} from '#/shell/service'
import {StateHolder} from '#/state/StateHolder'

let tell: (event: BusLiveEvent) => void
vi.mock('#/session/BusEventStream', () => ({
  busEventStream(_: string, onEvent: typeof tell) {
    tell = onEvent
    return {open() {}, close() {}}
  },
}))

const template = (id: string, direction = 'GO_TO_SCHOOL') => ({
  ...{id, direction, name: id},
  is_active: true,
  staff: [],
})
const trip = (id: string, more: object = {}) =>
  ({
    id,
    bus_id: 'bus',
    template_id: 'morning',
    direction: 'GO_TO_SCHOOL',
    started_by_user_id: 'driver',
    ...more,
  }) as BusTripRecord
const rider = (student_user_id: string, status: string, student_profile: object = {}) => ({
  status,
  bus_student: {student_user_id, student_profile},
})

/** A school's server that answers when the test tells it to. */
class Server {
  running: {readonly [busId: string]: BusTripRecord | null} = {}
  manifest: readonly object[] = [rider('omar', 'NOT_NOTIFIED')]
  readonly asked: string[] = []
  /** Requests of this name wait until they are let go, the first before the others. */
  held = ''
  readonly waiting: (() => void)[] = []

  async answer<Value>(name: string, value: Value): Promise<Value> {
    this.asked.push(name)
    if (name === this.held) await new Promise<void>(resolve => this.waiting.push(resolve))
    return value
  }
  getBus = (id: string) => {
    const templates = [template('morning'), template('noon', 'RETURN_FROM_SCHOOL')]
    return this.answer(`getBus ${id}`, {
      id,
      name: id,
      trip_templates: templates,
      active_trip: this.running[id] ?? null,
    })
  }
  fetchActiveTrip = (id: string) => this.answer('fetchActiveTrip', this.running[id] ?? null)
  getTrip = async (id: string) => ({
    status: Object.values(this.running).some(one => one?.id === id) ? 'ACTIVE' : 'ENDED',
  })
  fetchManifest = () => this.answer('fetchManifest', this.manifest)
  submitLocationBatch = async () => ({trip_status: 'ACTIVE'})
  listTemplateStudents = (id: string) => this.answer('listTemplateStudents', [id])
  endTrip = async () => {
    this.running = {}
    await this.answer('endTrip', {})
  }
  recordStudentEvent = async (_: string, student: string, event: string) => {
    this.manifest = [rider(student, event === 'BOARDED' ? 'IN_BUS' : 'ARRIVED')]
    await this.answer('recordStudentEvent', {})
  }
  recordNoShow = async (_: string, student: string) => {
    await this.answer('recordNoShow', {})
    this.manifest = [rider(student, 'NO_SHOW')]
  }
  startTrip = async (_template: string): Promise<BusTripRecord> => trip('new')
  setStudentHomeLocation = vi.fn(async () => ({}))
}

const lost = new AppException('No answer', {isNetwork: true, mayHaveArrived: true})
const refused = new ApiException('This bus is on a trip already', {code: 'CONFLICT'})

let server: Server
let cubit: BusTripCubit
let gps: DriverGpsService
const marker = new RunningTripMarkerStore()
const settle = () => vi.advanceTimersByTimeAsync(0)
const shown = () => cubit.state.manifest.map(({status}) => status)

function openPage() {
  const settings = {
    fetchSchoolSettings: async () => ({latitude: 33.5, longitude: 36.2, bus_max_speed_kmh: 70}),
  } as unknown as SchoolSettingsRepository
  const page = new BusTripCubit(server as unknown as BusRepository, gps, marker, settings)
  return page
}

beforeEach(() => {
  vi.useFakeTimers()
  vi.spyOn(lifecycle, 'listen').mockReturnValue(() => {})
  forgetServices()
  server = new Server()
  const repository = server as unknown as BusRepository
  const sharing = new BusLocationSharing(new ScriptedGeolocation())
  provideService(BusLocationSharing, sharing)
  service(SessionCubit).update({user: {id: 'driver'} as never})
  provideService(StudentRecordings, new StudentRecordings(repository))
  gps = new DriverGpsService(sharing, new GpsQueueStore(), repository, marker)
  cubit = openPage()
})
afterEach(async () => {
  cubit.close()
  await marker.clearIfTrip('new')
  vi.useRealTimers()
})

test('of two buses chosen one after the other only the last is shown', async () => {
  server.running = {first: trip('old', {bus_id: 'first'})}
  server.held = 'getBus first'
  void cubit.selectBus('first')
  await settle()
  await cubit.selectBus('second')
  server.waiting[0]!()
  await settle()
  expect(cubit.state).toMatchObject({busId: 'second', bus: {id: 'second'}, activeTrip: undefined})
})

test('a bus that could not be loaded on the road comes with the network; a refused one is not asked for again', async () => {
  const {getBus} = server
  Object.assign(server, {getBus: () => Promise.reject(lost)})
  await cubit.selectBus('bus')
  server.getBus = getBus
  await vi.advanceTimersByTimeAsync(10_000)
  expect(cubit.state.bus?.id).toBe('bus')
  const refuse = vi.fn(() => Promise.reject(refused))
  Object.assign(server, {getBus: refuse})
  await cubit.selectBus('other')
  await vi.advanceTimersByTimeAsync(20_000)
  expect(refuse).toHaveBeenCalledOnce()
})

test('an answer that was asked for before something newer was learned changes nothing', async () => {
  await cubit.selectBus('bus')
  server.held = 'fetchActiveTrip'
  const refresh = cubit.refreshActiveTrip()
  await settle()
  await cubit.startTrip({latitude: 33.5, longitude: 36.2, recordedAt: new Date()})
  expect(cubit.state.activeTrip?.id).toBe('new')
  server.waiting[0]!()
  await refresh
  expect(cubit.state.activeTrip?.id).toBe('new')
})

test('a trip shows none of the students of the one before it', async () => {
  server.running = {bus: trip('first')}
  await cubit.selectBus('bus')
  await settle()
  server.held = 'fetchManifest'
  void cubit.refreshManifest()
  await settle()
  server.running = {bus: trip('second')}
  void cubit.refreshActiveTrip()
  await settle()
  server.waiting[0]!()
  await settle()
  expect(cubit.state).toMatchObject({activeTrip: {id: 'second'}, manifest: []})
})

test('what is recorded for one student is shown though another answer is still on its way', async () => {
  server.running = {bus: trip('trip')}
  await cubit.selectBus('bus')
  await settle()
  server.held = 'fetchManifest'
  const slow = cubit.refreshManifest()
  await settle()
  server.held = ''
  await Promise.all([cubit.runStudentAction('board', 'omar'), cubit.runStudentAction('board', 'omar')])
  expect(shown()).toEqual(['IN_BUS'])
  server.waiting[0]!()
  await slow
  expect(shown()).toEqual(['IN_BUS'])
  expect(server.asked.filter(name => name === 'recordStudentEvent')).toHaveLength(1)
})

test('a recording that is corrected while the students are loaded stays on its way until that is shown', async () => {
  server.running = {bus: trip('trip')}
  await cubit.selectBus('bus')
  await settle()
  server.held = 'fetchManifest'
  const boarding = cubit.runStudentAction('board', 'omar')
  await settle()
  server.held = 'recordNoShow'
  const correction = cubit.runStudentAction('noShow', 'omar')
  await settle()
  server.waiting[0]!()
  await boarding
  expect(cubit.state.pendingActions.get('omar')).toBe('noShow')
  server.waiting[1]!()
  await correction
  expect(shown()).toEqual(['NO_SHOW'])
  expect(cubit.state.pendingActions.size).toBe(0)
})

test('a student who was recorded on an earlier page is busy on the next one until the school has it', async () => {
  server.running = {bus: trip('trip')}
  await cubit.selectBus('bus')
  server.held = 'recordStudentEvent'
  void cubit.runStudentAction('board', 'omar')
  await settle()
  cubit.close()
  cubit = openPage()
  await cubit.selectBus('bus')
  await settle()
  expect(cubit.state.pendingActions.get('omar')).toBe('board')
  server.waiting[0]!()
  await settle()
  expect(cubit.state.pendingActions.size).toBe(0)
  expect(shown()).toEqual(['IN_BUS'])
})

test('students who are recorded together are shown together', async () => {
  server.running = {bus: trip('trip')}
  await cubit.selectBus('bus')
  await settle()
  server.asked.length = 0
  await Promise.all(['omar', 'lina', 'sami', 'noor'].map(id => cubit.runStudentAction('board', id)))
  expect(cubit.state.pendingActions.size).toBe(0)
  expect(server.asked.filter(name => name === 'fetchManifest')).toHaveLength(1)
})

test('whoever was recorded where the network ends is on the bus, also after a restart', async () => {
  server.running = {bus: trip('own')}
  await marker.save({tripId: 'own', busId: 'bus', label: ''})
  await cubit.selectBus('bus')
  await settle()
  expect(shown()).toEqual(['NOT_NOTIFIED'])
  server.fetchManifest = () => Promise.reject(lost)
  await cubit.runStudentAction('board', 'omar')
  expect(shown()).toEqual(['IN_BUS'])
  expect(marker.readSeen('bus')?.manifest).toEqual([rider('omar', 'IN_BUS')])
})

test('whom a colleague has already let off does not get back on where the network ends', async () => {
  server.running = {bus: trip('trip')}
  await cubit.selectBus('bus')
  await settle()
  server.held = 'recordStudentEvent'
  const boarding = cubit.runStudentAction('board', 'omar')
  await settle()
  server.manifest = [rider('omar', 'ARRIVED')]
  await cubit.refreshManifest()
  server.fetchManifest = () => Promise.reject(lost)
  server.waiting[0]!()
  await boarding
  expect(shown()).toEqual(['ARRIVED'])
})

test('whoever looks at a bus again, after another page or program, sees the trip that has begun meanwhile', async () => {
  const listeners: ((isInForeground: boolean) => void)[] = []
  vi.spyOn(lifecycle, 'listen').mockImplementation(listener => {
    listeners.push(listener)
    return () => {}
  })
  const turns = [
    (isAway: boolean) => cubit.cover(isAway),
    (isAway: boolean) => {
      for (const listener of listeners) listener(!isAway)
    },
  ]
  for (const [place, turn] of turns.entries()) {
    server.running = {}
    cubit.close()
    cubit = openPage()
    await cubit.selectBus('bus')
    server.running = {bus: trip(`${place}`)}
    turn(true)
    turn(false)
    await settle()
    expect(cubit.state.activeTrip?.id).toBe(`${place}`)
  }
})

test('news that comes while the trip is being loaded is loaded once more', async () => {
  server.running = {bus: trip('trip')}
  await cubit.selectBus('bus')
  await settle()
  server.held = 'fetchActiveTrip'
  tell({type: 'BUS_STUDENT_EVENT'})
  await settle()
  server.held = ''
  server.running = {}
  tell({type: 'BUS_TRIP_ENDED'})
  tell({type: 'BUS_TRIP_ENDED'})
  server.waiting[0]!()
  await settle()
  expect(cubit.state.activeTrip).toBeUndefined()
  expect(server.asked.filter(name => name === 'fetchActiveTrip')).toHaveLength(2)
})

test('a trip is ended once, and nothing of it stays on this phone', async () => {
  await cubit.selectBus('bus')
  await cubit.startTrip({latitude: 33.5, longitude: 36.2, recordedAt: new Date()})
  expect(marker.read()).toEqual({tripId: 'new', busId: 'bus', label: 'bus · morning'})
  server.running = {bus: trip('new')}
  await Promise.all([cubit.endTrip(), cubit.endTrip()])
  expect(server.asked.filter(name => name === 'endTrip')).toHaveLength(1)
  expect(cubit.state).toMatchObject({activeTrip: undefined, tripBusy: false, manifest: []})
  expect(marker.read()).toBeUndefined()
})

test('a trip goes on while a student who has just got on could not be recorded', async () => {
  server.running = {bus: trip('trip')}
  await cubit.selectBus('bus')
  await settle()
  const {recordStudentEvent} = server
  server.recordStudentEvent = async () => {
    throw new ApiException('Server error')
  }
  void cubit.runStudentAction('board', 'omar')
  await cubit.endTrip()
  expect(cubit.state).toMatchObject({activeTrip: {id: 'trip'}, tripBusy: false})

  server.recordStudentEvent = recordStudentEvent
  void cubit.runStudentAction('board', 'omar')
  await cubit.endTrip()
  const changes = server.asked.filter(name => name === 'recordStudentEvent' || name === 'endTrip')
  expect(changes).toEqual(['recordStudentEvent', 'endTrip'])
  expect(cubit.state.activeTrip).toBeUndefined()
})

test('after a trip that the office has ended no other one is chosen, nor when the bus is loaded again', async () => {
  server.running = {bus: trip('trip')}
  await cubit.selectBus('bus')
  await settle()
  server.running = {}
  await cubit.refreshActiveTrip()
  expect(cubit.state).toMatchObject({activeTrip: undefined, selectedTemplateId: undefined})
  await cubit.reload('bus')
  expect(cubit.state.selectedTemplateId).toBeUndefined()
})

test('a driver hears that the school does not know whom he recorded on a trip that was ended', async () => {
  server.running = {bus: trip('trip')}
  await cubit.selectBus('bus')
  await settle()
  server.recordStudentEvent = async () => {
    throw new ApiException('This trip has ended')
  }
  const notices = () => service(FloatingCubit).state.layers
  await cubit.runStudentAction('board', 'omar')
  await settle()
  expect(notices()).toHaveLength(0)
  server.running = {}
  await cubit.runStudentAction('board', 'omar')
  await settle()
  expect(notices()).toHaveLength(1)
  expect(cubit.state.activeTrip).toBeUndefined()
})

test('whoever was tapped just before the office ended the trip is named as well', async () => {
  server.running = {bus: trip('other')}
  await cubit.selectBus('bus')
  await settle()
  server.recordStudentEvent = async () => {
    throw new ApiException('This trip has ended')
  }
  new UndoCountdown().start('board', () => void cubit.runStudentAction('board', 'omar'))
  server.running = {}
  await cubit.refreshActiveTrip()
  await settle()
  expect(service(FloatingCubit).state.layers).toHaveLength(1)
})

test.for([
  ['goes on with the trip that the server has begun though its answer was lost', lost, 0, 'new', []],
  ['goes on with the trip that the browser has asked for twice', refused, 0, 'new', []],
  [
    'leaves a trip alone that was begun on another phone, and says so',
    refused,
    60_000,
    undefined,
    ['transport.trips.startedAlready'],
  ],
] as const)('a start that fails %s', async ([, failure, earlier, tracked, told]) => {
  const tell = vi.spyOn(StateHolder, 'onChangeFailed').mockReset()
  await cubit.selectBus('bus')
  server.startTrip = async () => {
    const start_recorded_at = new Date(Date.now() - earlier).toISOString()
    server.running = {bus: trip('new', {start_recorded_at, started_at: start_recorded_at})}
    throw failure
  }
  await cubit.startTrip({latitude: 33.5, longitude: 36.2, recordedAt: new Date()})
  await settle()
  expect(cubit.state).toMatchObject({activeTrip: {id: 'new'}, tripBusy: false})
  expect(gps.tripId).toBe(tracked)
  expect(tell.mock.calls.map(([error]) => (error as Error).message)).toEqual(told)
})

test('a driver whose answers are all lost for a while starts his trip with the next one', async () => {
  vi.spyOn(StateHolder, 'onChangeFailed').mockReset()
  await cubit.selectBus('bus')
  const {fetchActiveTrip} = server
  const recordedAt = new Date()
  server.startTrip = async () => {
    server.running = {bus: trip('new', {start_recorded_at: recordedAt.toISOString()})}
    throw lost
  }
  server.fetchActiveTrip = () => Promise.reject(lost)
  await cubit.startTrip({latitude: 33.5, longitude: 36.2, recordedAt})
  expect(cubit.state.activeTrip).toBeUndefined()

  // The driver may press again before the program has looked.
  server.fetchActiveTrip = fetchActiveTrip
  server.startTrip = () => Promise.reject(refused)
  const later = new Date(Date.now() + 2000)
  await cubit.startTrip({latitude: 33.5, longitude: 36.2, recordedAt: later})
  expect(cubit.state.activeTrip?.id).toBe('new')
  expect(gps.tripId).toBe('new')
})

test('a trip that the school has begun without an answer goes on without another tap', async () => {
  vi.spyOn(StateHolder, 'onChangeFailed').mockReset()
  await cubit.selectBus('bus')
  const recordedAt = new Date()
  server.startTrip = async () => {
    server.running = {bus: trip('new', {start_recorded_at: recordedAt.toISOString()})}
    throw lost
  }
  vi.spyOn(server, 'fetchActiveTrip').mockRejectedValueOnce(lost)
  await cubit.startTrip({latitude: 33.5, longitude: 36.2, recordedAt})
  await vi.advanceTimersByTimeAsync(10_000)
  expect(cubit.state.activeTrip?.id).toBe('new')
  expect(gps.tripId).toBe('new')
})

test.each([
  ['that has ended all the same', null, undefined],
  ['that goes on', trip('new'), 'new'],
])('a trip whose end is not answered, %s, is shown as it is', async (_, running, shownId) => {
  vi.spyOn(StateHolder, 'onChangeFailed').mockReset()
  await cubit.selectBus('bus')
  await cubit.startTrip({latitude: 33.5, longitude: 36.2, recordedAt: new Date()})
  server.endTrip = async () => {
    server.running = {bus: running}
    throw lost
  }
  await cubit.endTrip()
  expect(cubit.state).toMatchObject({activeTrip: shownId ? {id: shownId} : undefined, tripBusy: false})
})

test('a double tap starts one trip', async () => {
  await cubit.selectBus('bus')
  const start = vi.spyOn(server, 'startTrip')
  const fix = {latitude: 33.5, longitude: 36.2, recordedAt: new Date()}
  await Promise.all([cubit.startTrip(fix), cubit.startTrip(fix)])
  expect(start).toHaveBeenCalledOnce()
})

test('whoever is taken off a bus keeps none of its students; without a network they stay on the page', async () => {
  server.running = {bus: trip('theirs')}
  const keep = vi.spyOn(marker, 'saveSeen')
  await cubit.selectBus('bus')
  await settle()
  // Only the phone that records the trip needs them after a restart.
  expect(keep).not.toHaveBeenCalled()
  const offline = () => Promise.reject(lost)
  Object.assign(server, {fetchActiveTrip: offline, getBus: offline})
  await cubit.refreshActiveTrip()
  expect(shown()).toEqual(['NOT_NOTIFIED'])
  const gone = () => Promise.reject(new ApiException('Not your bus', {code: 'FORBIDDEN'}))
  Object.assign(server, {fetchActiveTrip: gone, getBus: gone})
  await cubit.refreshActiveTrip()
  expect(cubit.state).toMatchObject({activeTrip: undefined, manifest: []})
})

test('a phone that was switched off while it began a trip records it afterwards', async () => {
  const recordedAt = new Date()
  server.startTrip = () => new Promise(() => {})
  await cubit.selectBus('bus')
  void cubit.startTrip({latitude: 33.5, longitude: 36.2, recordedAt})
  await settle()
  server.running = {bus: trip('new', {start_recorded_at: recordedAt.toISOString()})}
  const next = new BusTripCubit(server as unknown as BusRepository, gps, marker)
  await next.selectBus('bus')
  await settle()
  expect(gps.tripId).toBe('new')
  expect(marker.read()).toEqual({tripId: 'new', busId: 'bus', label: 'bus · morning'})
  next.close()
})

test.for([
  ['refused at once', () => Promise.reject(new AppException('No network', {isNetwork: true}))],
  ['never answered', () => new Promise<never>(() => {})],
] as const)(
  'a driver goes on with his students after a page was left where requests are %s',
  async ([, ask]) => {
    await cubit.selectBus('bus')
    await cubit.startTrip({latitude: 33.5, longitude: 36.2, recordedAt: new Date()})
    cubit.close()
    const {getBus, fetchManifest} = server
    Object.assign(server, {getBus: ask, fetchManifest: ask})
    cubit = openPage()
    void cubit.selectBus('bus')
    await vi.advanceTimersByTimeAsync(10_000)
    expect(cubit.state).toMatchObject({bus: {name: 'bus'}, activeTrip: {id: 'new'}})
    expect(shown()).toEqual(['NOT_NOTIFIED'])

    // The office has ended the trip meanwhile.
    Object.assign(server, {getBus, fetchManifest})
    await vi.advanceTimersByTimeAsync(60_000)
    expect(cubit.state).toMatchObject({activeTrip: undefined, templateStudents: ['morning']})
  },
)

test('a phone stays awake while its driver sees the trip, which goes on when he leaves the page', async () => {
  await cubit.selectBus('bus')
  await cubit.startTrip({latitude: 33.5, longitude: 36.2, recordedAt: new Date()})
  expect(keepAwakeHolders.isHeld).toBe(true)
  cubit.close()
  expect(keepAwakeHolders.isHeld).toBe(false)
  expect(gps.tripId).toBe('new')
})

test('a phone may sleep again once the school has ended its trip', async () => {
  await cubit.selectBus('bus')
  await cubit.startTrip({latitude: 33.5, longitude: 36.2, recordedAt: new Date()})
  server.submitLocationBatch = async () => ({trip_status: 'ENDED'})
  await vi.advanceTimersByTimeAsync(10_000)
  expect(cubit.state.activeTrip).toBeUndefined()
  expect(keepAwakeHolders.isHeld).toBe(false)
})

test('a driver sees that his phone has long had no position to be believed, until it has one', () => {
  const isStale = (isAccepted: boolean) => {
    cubit.tracking.applyFilterResult(isAccepted)
    return cubit.state.gpsStale
  }
  expect(isStale(false)).toBe(false)
  vi.advanceTimersByTime(31_000)
  expect(isStale(false)).toBe(true)
  expect(isStale(true)).toBe(false)
  expect(isStale(false)).toBe(false)
})

test('a phone that still records the trip of another bus starts none', async () => {
  const known = {status: 'ACTIVE'}
  Object.assign(server, {getTrip: async () => known})
  await marker.save({tripId: 'elsewhere', busId: 'other', label: 'Bus 2 · Noon'})
  await cubit.selectBus('bus')
  expect(await cubit.starter.findObstacle('bus')).toBe('transport.trips.deviceBusy')
  vi.spyOn(StateHolder, 'onChangeFailed').mockReset()
  const start = vi.spyOn(server, 'startTrip')
  await cubit.startTrip({latitude: 33.5, longitude: 36.2, recordedAt: new Date()})
  expect(start).not.toHaveBeenCalled()
  Object.assign(server, {
    getTrip: async () => {
      throw new ApiException('Gone', {code: 'NOT_FOUND'})
    },
  })
  expect(await cubit.starter.findObstacle('bus')).toBeUndefined()
  expect(marker.read()).toBeUndefined()
})

test.for([
  [
    'GO_TO_SCHOOL',
    {home_latitude: 1, home_longitude: 1, return_latitude: 2, return_longitude: 2},
    [{latitude: 9, longitude: 9}],
  ],
  ['RETURN_FROM_SCHOOL', {home_latitude: 1, home_longitude: 1}, [{latitude: 9, longitude: 9}]],
  [
    'RETURN_FROM_SCHOOL',
    {home_latitude: 1, home_longitude: 1, return_latitude: 2, return_longitude: 2},
    [{latitude: 1, longitude: 1}, {returnPoint: {latitude: 9, longitude: 9}}],
  ],
] as const)(
  'on a trip %s the stop that is shown is the one that moves',
  async ([direction, places, sent]) => {
    server.running = {bus: trip('trip', {direction})}
    server.manifest = [rider('omar', 'IN_BUS', places)]
    await cubit.selectBus('bus')
    await settle()
    await cubit.setStudentHomeLocation('omar', {latitude: 9, longitude: 9})
    expect(server.setStudentHomeLocation).toHaveBeenCalledWith('omar', ...sent)
  },
)

test('no older position moves the bus, and none of another trip; the time of arrival is the newest that is known', async () => {
  server.running = {bus: trip('trip')}
  await cubit.selectBus('bus')
  await settle()
  const event = (latitude: number, seconds: number, tripId = 'trip') => {
    const recordedAt = new Date(seconds * 1000)
    tell({
      ...{type: 'BUS_LOCATION', tripId, latitude, longitude: 36, speedKmh: latitude},
      ...{recordedAt, schoolEtaSeconds: 600 - seconds},
    })
  }
  event(33, 100)
  event(34, 50)
  event(35, 200, 'the one before')
  expect(cubit.state).toMatchObject({busPosition: {latitude: 33}, speedKmh: 33, schoolEtaSeconds: 550})
})

test('whoever comes back to a trip sees the bus where it is by now', async () => {
  const at = (last_latitude: number, minute: number) => ({
    ...{last_latitude, last_longitude: 36, last_speed_kmh: last_latitude},
    last_location_at: `2027-01-04T07:0${minute}:00Z`,
  })
  const refresh = async (place: object) => {
    server.running = {bus: trip('trip', place)}
    await cubit.refreshActiveTrip()
    return cubit.state
  }
  await cubit.selectBus('bus')
  await refresh(at(33, 1))
  tell({
    ...{type: 'BUS_LOCATION', tripId: 'trip', latitude: 34, longitude: 36, speedKmh: 34},
    ...{recordedAt: new Date('2027-01-04T07:02:00Z'), schoolEtaSeconds: 600},
  })
  expect(await refresh(at(33, 1))).toMatchObject({busPosition: {latitude: 34}, speedKmh: 34})
  expect(await refresh(at(35, 9))).toMatchObject({busPosition: {latitude: 35}, speedKmh: 35})
})
