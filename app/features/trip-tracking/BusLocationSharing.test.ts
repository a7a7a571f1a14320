/*
 * Checks, with fake timers, a scripted device and a screen turned by hand, when the bus's
 * positions are told and when a failed or silent device is asked again. Each test begins with a
 * sharing already started, so the device has by then been asked once for a position and once to
 * share.
 */
import {afterEach, beforeEach, expect, test, vi} from 'vitest'
import {pointAlong} from '#/components/map/geodesy'
import {BusLocationSharing} from '#/features/trip-tracking/BusLocationSharing'
import type {GpsPoint} from '#/features/trip-tracking/GpsPoint'
import {ScriptedGeolocation} from '#/platform/geolocation/ScriptedGeolocation'

const start = {latitude: 33.5138, longitude: 36.2765}

/** A screen that the test turns on and off. */
class Screen {
  isInForeground = true
  #listener = (_: boolean) => {}
  listen = (listener: (isInForeground: boolean) => void) => {
    this.#listener = listener
    return () => {}
  }
  turn(isOn: boolean) {
    // Set before the listener is called, because the sharing also reads this field when the device
    // fails.
    this.isInForeground = isOn
    this.#listener(isOn)
  }
}

let device: ScriptedGeolocation
let screen: Screen
let sharing: BusLocationSharing
let points: GpsPoint[]

beforeEach(() => {
  vi.useFakeTimers()
  device = new ScriptedGeolocation()
  screen = new Screen()
  sharing = new BusLocationSharing(device, screen)
  points = []
  sharing.start(point => points.push(point))
})
afterEach(() => vi.useRealTimers())

const seconds = (count: number) => vi.advanceTimersByTimeAsync(count * 1000)
const move = (metres: number) => device.move({...pointAlong(start, 0, metres), time: new Date()})

test('a point is told every six seconds of a bus that moves, and none twice', async () => {
  for (let second = 0; second <= 30; second++) {
    move(second < 20 ? second * 8 : 160)
    move(second < 20 ? second * 8 : 160)
    await seconds(1)
  }
  // These are the positions of seconds 0, 5, 10, 15 and 20: the one heard at 5 s waits until 6 s,
  // and the next six seconds count from its own time. The repeated moves add no point.
  expect(points).toHaveLength(5)
  expect(new Set(points.map(({clientPointId}) => clientPointId)).size).toBe(5)
})

test('where the bus comes to a stand is told also when the device says no more', async () => {
  move(0)
  await seconds(1)
  move(20)
  await seconds(1)
  move(30)
  await seconds(10)
  // The move at 2 s replaces the one waiting since 1 s; it is told at 6 s but keeps its own time.
  expect(
    points.map(({recordedAt}) => (recordedAt.getTime() - points[0]!.recordedAt.getTime()) / 1000),
  ).toEqual([0, 2])
})

test('after each failure the device gets twice the time, until it tells a position', async () => {
  // The wait doubles from 2 s up to a limit of 60, so 64 becomes 60.
  for (const pause of [2, 4, 8, 16, 32, 60, 60]) {
    device.fail(new Error('No satellites'))
    await seconds(pause - 1)
    expect(device.isShared).toBe(false)
    await seconds(1)
    expect(device.isShared).toBe(true)
  }
  // A position sets the wait back to 2 s, which the next failure shows.
  move(0)
  device.fail(new Error('No satellites'))
  await seconds(2)
  expect(device.isShared).toBe(true)
  device.fail(new Error('No satellites'))
  // Stopping also cancels the retry that the failure has just scheduled.
  sharing.stop()
  await seconds(100)
  expect(device.isShared).toBe(false)
})

test('with the screen off nothing is begun anew before it is on again', async () => {
  screen.turn(false)
  device.fail(new Error('No satellites'))
  await seconds(100)
  expect(device.asked.share).toBe(1)
  screen.turn(true)
  // The failure was kept until the screen came on. Opening clears that mark, so the next turn
  // begins nothing.
  expect(device.asked.share).toBe(2)
  screen.turn(false)
  screen.turn(true)
  expect(device.asked.share).toBe(2)
})

test('a device that says nothing is asked once a minute', async () => {
  await seconds(59)
  expect(device.asked.current).toBe(1)
  device.spot = {...start, time: new Date()}
  // The silence check runs every 20 s and asks at its third run without a position, hence at 60 s.
  await seconds(1)
  expect(device.asked.current).toBe(2)
  expect(points).toHaveLength(1)
})
