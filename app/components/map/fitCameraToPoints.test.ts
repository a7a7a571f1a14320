import {expect, test} from 'vitest'
import {fitCameraToPoints} from '#/components/map/fitCameraToPoints'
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
