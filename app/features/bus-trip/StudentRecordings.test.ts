import {afterEach, beforeEach, expect, test, vi} from 'vitest'
import {type RecordedAction, StudentRecordings} from '#/features/bus-trip/StudentRecordings'
import type {BusRepository} from '#/features/transport/BusRepository'
import {AppException} from '#/session/AppException'
import {LogoutHooks} from '#/session/LogoutHooks'
import {SessionCubit} from '#/session/SessionCubit'
import {forgetServices, service} from '#/shell/service'

const offline = new AppException('Offline', {isNetwork: true})
const lost = new AppException('Lost', {isNetwork: true, mayHaveArrived: true})
/** As far as the phone knows it is the same as `lost`. */
const dropped = new AppException('Lost', {isNetwork: true, mayHaveArrived: true})

/** What the school's server has recorded for Omar. */
let recorded: string[]
let status: string
let failure: AppException | undefined
let recordings: StudentRecordings

async function record(event: string, reached: string) {
  if (failure !== offline && failure !== dropped) {
    recorded.push(event)
    status = reached
  }
  if (failure) throw failure
}
const repository = {
  fetchManifest: async () => [{status, direction: 'GO_TO_SCHOOL', bus_student: {student_user_id: 'omar'}}],
  recordStudentEvent: (_trip: string, _student: string, event: string) =>
    record(event, event === 'BOARDED' ? 'IN_BUS' : 'ARRIVED'),
  recordNoShow: () => record('NO_SHOW', 'NO_SHOW'),
  setNotComing: () => record('NOT_COMING', 'NOT_COMING'),
  cancelNotComing: () => record('COMING', 'NOT_NOTIFIED'),
  notifyParents: () => record('NOTIFIED', 'NOTIFIED'),
} as unknown as BusRepository

const ofOmar = (action: RecordedAction) => recordings.record({tripId: 'trip', studentId: 'omar', action})
const later = () => vi.advanceTimersByTimeAsync(5000)
const restart = () => {
  // Nothing goes on in a program that has ended.
  vi.clearAllTimers()
  recordings = new StudentRecordings(repository)
  recordings.resume('trip')
}

beforeEach(() => {
  vi.useFakeTimers()
  forgetServices()
  service(SessionCubit).update({user: {id: 'driver'} as never})
  recorded = []
  status = 'NOT_NOTIFIED'
  failure = undefined
  restart()
})
afterEach(() => vi.useRealTimers())

test('what is recorded without a network waits for one; the last word counts', async () => {
  failure = offline
  const outcome = ofOmar('board')
  await vi.advanceTimersByTimeAsync(0)
  expect(recordings.state.unsent.get('omar')).toBe('board')
  void ofOmar('noShow')
  failure = undefined
  await later()
  expect(await outcome).toBe(true)
  expect(recorded).toEqual(['NO_SHOW'])
  expect(recordings.state.unsent.size).toBe(0)
})

test.each([
  ['that was never sent', offline],
  ['whose answer was lost', lost],
  ['that was lost on its way', dropped],
])('a recording %s is made once, also after a restart', async (_, first) => {
  failure = first
  void ofOmar('board')
  await vi.advanceTimersByTimeAsync(0)
  // Parents have their say at the same time.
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

test('nobody hears late that the bus is near', async () => {
  failure = offline
  expect(await ofOmar('notify')).toBe(false)
  failure = undefined
  restart()
  await later()
  expect(recorded).toEqual([])
})

test('what waits for a network is sent by nobody but the driver who recorded it', async () => {
  const signIn = (id: string) => service(SessionCubit).update({user: {id} as never})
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
