/*
 * Drives simulated buses along straight roads of known length and checks phase, position and
 * progress tick by tick. The cases cover holding and release, stops that share a place, skipping,
 * and a road without length.
 */
import {expect, test} from 'vitest'
import {distanceBetween, pointAlong} from '#/components/map/geodesy'
import {SimulatedBusRun} from '#/features/trip-simulation/SimulatedBusRun'

const start = {latitude: 33.5138, longitude: 36.2765}
/** A straight road with points at these distances from its beginning. */
const roadOf = (...metres: number[]) => metres.map(distance => pointAlong(start, 0, distance))

test('a bus drives to each stop, waits there until it is sent on, and ends at the end of the road', () => {
  // At 200 metres per second a tick of half a second covers 100 metres. The stops lie at 400 and
  // 1000 metres, the second at the road's end.
  const run = new SimulatedBusRun(roadOf(0, 50, 60, 400, 1000), [3, 4], 200)
  // 300 metres remain to the first stop, which just counts as approaching.
  expect(run.tick()).toMatchObject({phase: 'approaching', approachingStop: 0, progress: 0.1})
  expect(distanceBetween(start, run.snapshot.position)).toBe(100)
  // The bus's own position and the point at 400 metres; those at 50 and 60 are behind it.
  expect(run.remainingRoute).toHaveLength(2)
  // Three ticks reach the stop, and the others change nothing while the bus holds.
  for (let tick = 0; tick < 10; tick++) run.tick()
  expect(run.snapshot).toMatchObject({phase: 'holding', heldStop: 0, progress: 0.4})

  run.releaseHold()
  expect(run.tick()).toMatchObject({phase: 'driving', progress: 0.5})
  run.tick()
  expect(run.remainingToStop(1)).toBe(400)
  expect(run.tick().phase).toBe('approaching')
  expect([run.remainingToStop(1), run.remainingToStop(2)]).toEqual([300, Number.POSITIVE_INFINITY])
  for (let tick = 0; tick < 10; tick++) run.tick()
  expect(run.snapshot).toMatchObject({phase: 'holding', heldStop: 1, progress: 1})
  run.releaseHold()
  // The last stop is also the road's end, so the bus holds there first and finishes only after its
  // release.
  expect(run.tick().phase).toBe('finished')
  expect(run.remainingRoute).toEqual([])
})

test('stops in one place are served one after the other without moving; a skipped one is passed', () => {
  const run = new SimulatedBusRun(roadOf(0, 0, 500), [0, 0, 2], 100)
  expect(run.tick().heldStop).toBe(0)
  run.releaseHold()
  expect(run.tick().heldStop).toBe(1)
  // A bus that holds ignores the skip, so the next stop is still 1.
  run.skipNextStop()
  expect(run.nextStop).toBe(1)
  run.releaseHold()
  // Now the bus is moving, so the skip counts, and the last stop no longer holds it at the end.
  run.skipNextStop()
  run.advance(10_000)
  expect(run.snapshot).toMatchObject({phase: 'finished', progress: 1})
})

test('a road of one point ends where it begins', () => {
  const run = new SimulatedBusRun(roadOf(0), [], 10)
  // With a total length of zero, progress is 1 instead of a division by zero.
  expect(run.tick()).toEqual({
    phase: 'finished',
    position: start,
    approachingStop: undefined,
    heldStop: undefined,
    progress: 1,
  })
})
