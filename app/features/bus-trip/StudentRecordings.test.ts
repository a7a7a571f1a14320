import type {ReactElement} from 'react'
import {afterEach, beforeEach, expect, test, vi} from 'vitest'
import type {BusTripDirection} from '#/api/types.generated'
import {FloatingCubit} from '#/components/floating/FloatingCubit'
import {StudentRecordings, withRecorded} from '#/features/bus-trip/StudentRecordings'
import type {RecordedAction} from '#/features/bus-trip/tripStudentActions'
import {RunningTripMarkerStore} from '#/features/trip-tracking/RunningTripMarkerStore'
import type {BusRepository} from '#/school/transport/BusRepository'
import {
  ApiException,
  AppException,
  RateLimitedException,
  SessionExpiredException,
} from '#/session/AppException'
import {LogoutHooks} from '#/session/LogoutHooks'
import {SessionCubit} from '#/session/SessionCubit'
import {forgetServices, service} from '#/shell/service'
import {StateHolder} from '#/state/StateHolder'

const offline = new AppException('Offline', {isNetwork: true})
const lost = new AppException('Lost', {isNetwork: true, mayHaveArrived: true})
/** The phone cannot tell this from `lost`. */
const dropped = new AppException('Lost', {isNetwork: true, mayHaveArrived: true})

/** The server's recordings for Omar. */
let recorded: string[]
let status: string
let endedTrip: string | undefined
let failure: AppException | undefined
let recordings: StudentRecordings

async function record(event: string, reached: string) {
  if (!failure || failure === lost) {
    recorded.push(event)
    status = reached
  }
  if (failure) throw failure
}
const riderOf = (first_name: string, status: string) => ({
  ...{status, direction: 'GO_TO_SCHOOL'},
  bus_student: {student_user_id: first_name.toLowerCase(), student: {first_name}},
})
const repository = {
  getTrip: async (id: string) => ({status: id === endedTrip ? 'ENDED' : 'ACTIVE'}),
  fetchManifest: async () => [riderOf('Omar', status), riderOf('Lina', 'IN_BUS'), riderOf('Sami', 'READY')],
  async recordStudentEvent(trip: string, _student: string, event: string) {
    if (!failure && trip === endedTrip) throw new ApiException('This trip has ended', {code: 'CONFLICT'})
    if (!failure && status === 'ARRIVED') throw new ApiException('Arrived already', {code: 'CONFLICT'})
    await record(event, event === 'BOARDED' ? 'IN_BUS' : 'ARRIVED')
  },
  recordNoShow: () => record('NO_SHOW', 'NO_SHOW'),
  setNotComing: () => record('NOT_COMING', 'NOT_COMING'),
  cancelNotComing: () => record('COMING', 'NOT_NOTIFIED'),
  notifyParents: () => record('NOTIFIED', 'NOTIFIED'),
} as unknown as BusRepository

const ofOmar = (action: RecordedAction, direction: BusTripDirection = 'GO_TO_SCHOOL') =>
  recordings.record({tripId: 'trip', studentId: 'omar', action, direction})
const later = () => vi.advanceTimersByTimeAsync(5000)
const signIn = (id: string | undefined) => service(SessionCubit).update({user: (id && {id}) as never})
const notices = () => service(FloatingCubit).state.layers.filter(({isOpen}) => isOpen)
/** The students in each notice. */
const told = () =>
  notices().map(({content}) =>
    (content as ReactElement<{message: string}>).props.message.match(/Omar|Lina|Sami/g),
  )
const restart = () => {
  // The program has ended: nothing in it goes on.
  vi.clearAllTimers()
  recordings = new StudentRecordings(repository)
  recordings.resume('trip')
}

beforeEach(() => {
  vi.useFakeTimers()
  forgetServices()
  signIn('driver')
  recorded = []
  status = 'NOT_NOTIFIED'
  endedTrip = undefined
  failure = undefined
  restart()
})
afterEach(async () => {
  // Dismissed notices do not come back in the next test.
  for (const {dismiss} of notices()) dismiss()
  await vi.advanceTimersByTimeAsync(0)
  vi.useRealTimers()
})

test.each<[readonly RecordedAction[], readonly string[], BusTripDirection?]>([
  [['board', 'noShow'], ['NO_SHOW']],
  // The child did not get off at home, and may be asleep in the bus.
  [['board', 'noShow'], ['BOARDED', 'NO_SHOW'], 'RETURN_FROM_SCHOOL'],
  [
    ['board', 'alight'],
    ['BOARDED', 'ALIGHTED'],
  ],
  [['board', 'alight', 'board'], ['BOARDED']],
  [
    ['cancelAbsence', 'board', 'alight'],
    ['COMING', 'BOARDED', 'ALIGHTED'],
  ],
  [['cancelAbsence', 'board'], ['COMING', 'BOARDED'], 'RETURN_FROM_SCHOOL'],
])(
  'without a network %s waits for one; the school hears the last word, and what it needs to understand it',
  async (actions, events, direction) => {
    for (const isRestarted of [false, true]) {
      recorded = []
      status = actions[0] === 'board' ? 'NOT_NOTIFIED' : 'NOT_COMING'
      failure = offline
      const outcomes = actions.map(action => ofOmar(action, direction))
      await vi.advanceTimersByTimeAsync(0)
      expect(recordings.state.unsent.get('omar')).toBe(actions.at(-1))
      if (isRestarted) restart()
      failure = undefined
      await later()
      if (!isRestarted) expect(await Promise.all(outcomes)).not.toContain(false)
      expect(recorded).toEqual(events)
      expect(recordings.state.unsent.size).toBe(0)
    }
  },
)

test.each<[RecordedAction, readonly string[]]>([
  ['noShow', ['BOARDED', 'NO_SHOW']],
  ['notify', ['BOARDED']],
])(
  'while a boarding is on its way, "%s" does not take its place: the school hears %s',
  async (action, events) => {
    vi.spyOn(repository, 'recordStudentEvent').mockImplementationOnce(async () => {
      await new Promise(resolve => setTimeout(resolve, 500))
      return record('BOARDED', 'IN_BUS') as never
    })
    void ofOmar('board')
    await vi.advanceTimersByTimeAsync(100)
    void ofOmar(action)
    await later()
    expect(recorded).toEqual(events)
  },
)

test('a boarding that waits goes on as it is when the trip is opened again', async () => {
  failure = offline
  const outcome = ofOmar('board')
  await vi.advanceTimersByTimeAsync(0)
  recordings.resume('trip')
  failure = undefined
  await later()
  expect(await outcome).toBe(true)
  expect(recorded).toEqual(['BOARDED'])
})

test('a recording shows with its student alone, and where it changes the status', () => {
  const riders = ['Omar', 'Lina'].map(name => riderOf(name, 'NOTIFIED'))
  const shown = (action: RecordedAction, direction: BusTripDirection) =>
    withRecorded(riders.map(rider => ({...rider, direction})) as never, {studentId: 'omar', action}).map(
      ({status}) => status,
    )
  expect(shown('board', 'GO_TO_SCHOOL')).toEqual(['IN_BUS', 'NOTIFIED'])
  expect(shown('notify', 'GO_TO_SCHOOL')).toEqual(['NOTIFIED', 'NOTIFIED'])
  // On the way home whoever is told that the bus is near sits in it.
  expect(shown('board', 'RETURN_FROM_SCHOOL')).toEqual(['NOTIFIED', 'NOTIFIED'])
})

test('a refusal says whose boarding it is about, also when the child is not on the trip any more', async () => {
  const told = vi.spyOn(StateHolder, 'onChangeFailed')
  failure = new ApiException('Not on this trip', {code: 'NOT_FOUND'})
  await recordings.record({tripId: 'trip', studentId: 'hala', action: 'board'}, 'Hala')
  // After a restart only the school knows the name.
  failure = offline
  void ofOmar('board')
  await vi.advanceTimersByTimeAsync(0)
  restart()
  failure = new ApiException('Arrived', {code: 'CONFLICT'})
  await later()
  // The school's list lacks a student whom the office has moved to another bus meanwhile.
  const marker = service(RunningTripMarkerStore)
  await marker.save({tripId: 'trip', busId: 'bus', label: ''})
  await marker.saveSeen({
    bus: {active_trip: {id: 'trip'}},
    manifest: [riderOf('Nour', 'NOT_NOTIFIED')],
  } as never)
  failure = offline
  void recordings.record({tripId: 'trip', studentId: 'nour', action: 'board'})
  await vi.advanceTimersByTimeAsync(0)
  restart()
  failure = new ApiException('Not on this trip', {code: 'NOT_FOUND'})
  await later()
  const words = told.mock.calls.map(([error]) => (error as Error).message.replace(/[\u2068\u2069]/g, ''))
  expect(words).toEqual(['Hala: Not on this trip', 'Omar: Arrived', 'Nour: Not on this trip'])
})

test('a refusal that comes late stands there until its driver has read it', async () => {
  const refusal = new ApiException('Not today', {code: 'CONFLICT'})
  for (const [first, count] of [
    [refusal, 0],
    [offline, 1],
  ] as const) {
    failure = first
    void ofOmar('board')
    await vi.advanceTimersByTimeAsync(0)
    failure = refusal
    await later()
    expect(notices()).toHaveLength(count)
  }
})

test('what a colleague has recorded meanwhile is not told as a failure', async () => {
  failure = offline
  const outcomes = [ofOmar('board'), ofOmar('alight')]
  await vi.advanceTimersByTimeAsync(0)
  status = 'ARRIVED'
  failure = undefined
  await later()
  expect(await Promise.all(outcomes)).toEqual([true, true])
  expect(recorded).toEqual([])
})

test.each([
  ['that was never sent', offline],
  ['whose answer was lost', lost],
  ['that was lost on its way', dropped],
  ['that came after the end of its driver’s session', new SessionExpiredException('')],
])('a recording %s is made once, also after a restart', async (_, first) => {
  failure = first
  void ofOmar('board')
  await vi.advanceTimersByTimeAsync(0)
  // Parents answer at the same time.
  if (status === 'NOT_NOTIFIED') status = 'READY'
  restart()
  failure = undefined
  await later()
  expect(recorded).toEqual(['BOARDED'])
  restart()
  await later()
  expect(recorded).toHaveLength(1)
})

test.each([
  ['board', 'NOTIFIED', 'BOARDED'],
  ['alight', 'IN_BUS', 'ALIGHTED'],
  ['noShow', 'NOTIFIED', 'NO_SHOW'],
  ['notComing', 'NOT_NOTIFIED', 'NOT_COMING'],
  ['cancelAbsence', 'NOT_COMING', 'COMING'],
] as const)('"%s" for a student who is %s reaches the school as %s, once on a bad line', async (...given) => {
  const [action, before, event] = given
  for (const first of [dropped, lost]) {
    recorded = []
    status = before
    failure = first
    const outcome = ofOmar(action)
    await vi.advanceTimersByTimeAsync(0)
    failure = undefined
    await later()
    expect(await outcome).toBe(true)
    expect(recorded).toEqual([event])
  }
})

test('out of a dead zone the list is not loaded for each child who got on there', async () => {
  const look = vi.spyOn(repository, 'fetchManifest').mockImplementation(async () => {
    await new Promise(resolve => setTimeout(resolve, 500))
    return []
  })
  failure = dropped
  for (let child = 0; child < 40; child++) {
    void recordings.record({tripId: 'trip', studentId: `child ${child}`, action: 'board'})
  }
  await vi.advanceTimersByTimeAsync(0)
  failure = undefined
  await later()
  await later()
  expect(recorded).toHaveLength(40)
  expect(look).toHaveBeenCalledTimes(2)
  look.mockRestore()
})

test('a school that all students together are too much for hears of them when it wants to', async () => {
  failure = new RateLimitedException('Too many requests', undefined, 20)
  const outcome = ofOmar('board')
  await vi.advanceTimersByTimeAsync(0)
  failure = undefined
  await later()
  expect(recorded).toEqual([])
  await vi.advanceTimersByTimeAsync(20_000)
  expect(recorded).toEqual(['BOARDED'])
  expect(await outcome).toBe(true)
})

test('nobody hears late that the bus is near', async () => {
  failure = offline
  expect(await ofOmar('notify')).toBe(false)
  failure = undefined
  restart()
  await later()
  expect(recorded).toEqual([])
})

test('what waits for a network is sent by nobody but the driver who recorded it', async () => {
  failure = offline
  void ofOmar('board')
  await vi.advanceTimersByTimeAsync(0)
  service(LogoutHooks).run()
  signIn('other driver')
  failure = undefined
  recordings.resume('trip')
  await later()
  void recordings.record({tripId: 'trip 2', studentId: 'lina', action: 'noShow'})
  await later()
  expect(recorded).toEqual(['NO_SHOW'])

  signIn('driver')
  recordings.resume('trip')
  await later()
  expect(recorded).toEqual(['NO_SHOW', 'BOARDED'])
})

test.each([
  ['as soon as there is a network', () => {}],
  [
    'when he opens the program again',
    () => {
      vi.clearAllTimers()
      recordings = new StudentRecordings(repository)
      void recordings.resumeAll()
    },
  ],
])('a driver hears by name whom a trip that was ended did not take any more, %s', async (_, goOn) => {
  failure = offline
  for (const studentId of ['omar', 'lina', 'sami']) {
    void recordings.record({tripId: 'trip', studentId, action: 'board'})
  }
  await vi.advanceTimersByTimeAsync(0)
  endedTrip = 'trip'
  failure = undefined
  goOn()
  await later()
  // A colleague has recorded Lina.
  expect(told()).toEqual([['Omar', 'Sami']])

  // The driver's session may end before he has looked.
  signIn(undefined)
  service(LogoutHooks).run()
  await later()
  expect(notices()).toHaveLength(0)
  signIn('driver')
  await recordings.resumeAll()
  await later()
  expect(notices()).toHaveLength(1)
  notices()[0]!.dismiss()
  await later()
  await recordings.resumeAll()
  await later()
  expect(notices()).toHaveLength(0)
})

test('the program tells of a lost boarding once the trip is another driver’s, and not without a network', async () => {
  failure = offline
  void ofOmar('board')
  await vi.advanceTimersByTimeAsync(0)
  const startAgain = async (answer: AppException) => {
    vi.clearAllTimers()
    const looks = [vi.spyOn(repository, 'getTrip'), vi.spyOn(repository, 'fetchManifest')]
    for (const look of looks) look.mockRejectedValue(answer)
    await new StudentRecordings(repository).resumeAll()
    await later()
    for (const look of looks) look.mockRestore()
  }
  await startAgain(offline)
  expect(notices()).toHaveLength(0)
  await startAgain(new ApiException('', {code: 'FORBIDDEN'}))
  expect(notices()).toHaveLength(1)
})

test('with an ended trip’s boardings, those of a trip that goes on are neither called lost nor forgotten', async () => {
  failure = offline
  void ofOmar('board')
  void recordings.record({tripId: 'trip 2', studentId: 'sami', action: 'board'})
  await vi.advanceTimersByTimeAsync(0)
  vi.clearAllTimers()
  endedTrip = 'trip'
  await new StudentRecordings(repository).resumeAll()
  await later()
  expect(told()).toEqual([['Omar']])
  notices()[0]!.dismiss()
  failure = undefined
  await later()
  expect(recorded).toEqual(['BOARDED'])
})

test('a driver who goes on with the next student hears of both that the trip had ended', async () => {
  endedTrip = 'trip'
  const look = vi.spyOn(repository, 'getTrip').mockImplementation(async () => {
    await new Promise(resolve => setTimeout(resolve, 500))
    return {status: 'ENDED'} as never
  })
  void ofOmar('board')
  await vi.advanceTimersByTimeAsync(100)
  void recordings.record({tripId: 'trip', studentId: 'sami', action: 'board'})
  await later()
  expect(told()).toEqual([['Omar', 'Sami']])
  look.mockRestore()
})

test('what a driver records in place of something refused is kept when the phone ends the program', async () => {
  const look = vi.spyOn(repository, 'getTrip').mockImplementation(async () => {
    await new Promise(resolve => setTimeout(resolve, 500))
    return {status: 'ACTIVE'} as never
  })
  failure = new ApiException('Not today', {code: 'CONFLICT'})
  void ofOmar('board')
  await vi.advanceTimersByTimeAsync(100)
  failure = offline
  void ofOmar('noShow')
  await vi.advanceTimersByTimeAsync(500)
  look.mockRestore()
  restart()
  failure = undefined
  await later()
  expect(recorded).toEqual(['NO_SHOW'])
})

test('what an ended trip did not take is not forgotten over the next trip', async () => {
  failure = offline
  void ofOmar('board')
  await vi.advanceTimersByTimeAsync(0)
  endedTrip = 'trip'
  failure = undefined
  void recordings.record({tripId: 'trip 2', studentId: 'omar', action: 'noShow'})
  await later()
  await recordings.resumeAll()
  await later()
  expect(recorded).toEqual(['NO_SHOW'])
  expect(told()).toEqual([['Omar']])
})
