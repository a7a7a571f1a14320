import {expect, test} from 'vitest'
import {fitCameraToPoints} from '#/components/map/fitCameraToPoints'
import {TripMapCameraHandle} from '#/components/map/TripMapCameraHandle'
import {FakeMap} from '#/platform/map/FakeMap'

const school = {latitude: 33.5, longitude: 36.3}
const northOf = (degrees: number) => ({...school, latitude: school.latitude + degrees})
const padding = {left: 1, top: 2, right: 3, bottom: 4}

test('points of one place are shown from near, others within the padding, and none move nothing', () => {
  const map = new FakeMap()
  const start = map.camera
  fitCameraToPoints(map, [], {padding, zoom: 16})
  expect(map.camera).toBe(start)

  fitCameraToPoints(map, [school, northOf(0.0004)], {padding, zoom: 16})
  expect(map.camera).toEqual({centre: {latitude: expect.closeTo(33.5002, 6), longitude: 36.3}, zoom: 16})

  fitCameraToPoints(map, [northOf(0.0009), school], {padding, zoom: 16})
  expect(map.shown).toEqual({bounds: {north: 33.5009, south: 33.5, east: 36.3, west: 36.3}, padding})
})

test('a handle reaches the map that is drawn now', () => {
  const handle = new TripMapCameraHandle()
  const asked: string[] = []
  handle.fitTo([school], padding)
  const leaveOld = handle.register(() => asked.push('old'))
  handle.register(() => asked.push('new'))
  // A map that is drawn anew may come before the old one has gone.
  leaveOld()
  handle.fitTo([school], padding)
  expect(asked).toEqual(['new'])
})
