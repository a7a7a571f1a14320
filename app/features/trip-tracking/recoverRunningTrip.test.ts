import {afterEach, expect, test, vi} from 'vitest'
import {BusLocationSharing} from '#/features/trip-tracking/BusLocationSharing'
import {DriverGpsService} from '#/features/trip-tracking/DriverGpsService'
import {GpsQueueStore} from '#/features/trip-tracking/GpsQueueStore'
import {RunningTripMarkerStore} from '#/features/trip-tracking/RunningTripMarkerStore'
import {recoverRunningTrip} from '#/features/trip-tracking/recoverRunningTrip'
import {recoverRunningTripUnseen} from '#/features/trip-tracking/recoverRunningTripUnseen'
import {ScriptedGeolocation} from '#/platform/geolocation/ScriptedGeolocation'
import {preferences} from '#/platform/preferences'
import {secureStorage} from '#/platform/secure-storage'
import {BusRepository} from '#/school/transport/BusRepository'
import {ApiException, AppException} from '#/session/AppException'
import {SessionCubit} from '#/session/SessionCubit'
import type {SessionUser} from '#/session/SessionState'
import {forgetServices, provideService, service} from '#/shell/service'

afterEach(async () => {
  await service(DriverGpsService).stop()
  forgetServices()
})

/** A restart, on the device that has begun `trip-1`. */
async function restart(answer: () => Promise<object | null>) {
  for (const key of preferences.keys()) await preferences.remove(key)
  await new RunningTripMarkerStore().save({tripId: 'trip-1', busId: 'bus-1', label: ''})
  provideService(BusLocationSharing, new BusLocationSharing(new ScriptedGeolocation()))
  provideService(BusRepository, {fetchActiveTrip: answer} as unknown as BusRepository)
  service(SessionCubit).update({user: {id: 'driver-1'} as SessionUser})
}

const running = {id: 'trip-1', started_by_user_id: 'driver-1', started_at: '2026-01-05T07:00:00Z'}
const failing = (error: Error) => () => Promise.reject(error)
const offline = failing(new AppException('Check your internet connection', {isNetwork: true}))

test.each([
  ['it still runs', async () => running, true, true],
  ['a colleague drives it', async () => ({...running, started_by_user_id: 'driver-2'}), false, true],
  ['the bus has set off anew', async () => ({...running, id: 'trip-2'}), false, false],
  ['the bus stands', async () => null, false, false],
  ['nobody knows it', failing(new ApiException('', {code: 'NOT_FOUND'})), false, false],
  ['there is no network', offline, false, true],
])('a trip goes on after a restart: %s', async (_, answer, isTracked, isRemembered) => {
  await restart(answer)
  expect(await recoverRunningTrip()).toBe(isTracked)
  expect(service(DriverGpsService).tripId).toBe(isTracked ? 'trip-1' : undefined)
  expect(service(RunningTripMarkerStore).read() !== undefined).toBe(isRemembered)
})

test('a track that was cut off goes on also without a network', async () => {
  await restart(offline)
  await new GpsQueueStore().saveFilterState('trip-1', {})
  expect(await recoverRunningTrip()).toBe(true)
})

test('whoever signs out while the server is asked is not tracked', async () => {
  let answer = (_: object) => {}
  await restart(() => new Promise(resolve => (answer = resolve)))
  const resumed = recoverRunningTrip()
  await service(DriverGpsService).stop()
  answer(running)
  expect(await resumed).toBe(false)
})

test('a locked phone, which does not say whether somebody is signed in, goes on with the trip', async () => {
  await restart(async () => running)
  expect(await recoverRunningTripUnseen()).toBe(false)
  forgetServices()
  await restart(async () => running)
  vi.spyOn(secureStorage, 'read').mockRejectedValue(new Error('The device is locked'))
  expect(await recoverRunningTripUnseen()).toBe(true)
  expect(service(DriverGpsService).tripId).toBe('trip-1')
})
