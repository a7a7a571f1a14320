import {expect, test} from 'vitest'
import {distanceBetween} from '#/components/map/geodesy'
import {orderStopsAutomatically} from '#/features/stop-order/orderStopsAutomatically'
import type {MapPoint} from '#/platform/map/MapPoint'

const school: MapPoint = {latitude: 33.5, longitude: 36.3}
const away = (north: number, east = 0): MapPoint => ({
  latitude: school.latitude + north / 110_905,
  longitude: school.longitude + east / 92_960,
})
const near = away(1000)
const far = away(3000)
const round = {start: school, end: school}

test.each([
  ['nobody has a place', {...round, goingToSchool: true, points: [undefined, undefined]}, [0, 1]],
  ['one place alone', {...round, goingToSchool: true, points: [undefined, near, near]}, [1, 2, 0]],
  ['the farthest first to school', {...round, goingToSchool: true, points: [near, far]}, [1, 0]],
  ['the nearest first home', {...round, goingToSchool: false, points: [far, near]}, [1, 0]],
  ['neighbours stay together', {...round, goingToSchool: false, points: [near, far, near]}, [0, 2, 1]],
  [
    'outward without an end',
    {start: school, end: undefined, goingToSchool: false, points: [far, away(2000), near]},
    [2, 1, 0],
  ],
  ['from elsewhere', {start: away(4000), end: school, goingToSchool: true, points: [near, far]}, [1, 0]],
])('%s', (_, ride, order) => {
  expect(orderStopsAutomatically(ride)).toEqual(order)
})

test('a full bus drives little farther than it must, and quickly known', () => {
  // On a circle the shortest way is around it.
  const points = Array.from({length: 40}, (_, index) => {
    const angle = (((index * 17) % 40) * Math.PI) / 20
    return away(2000 * Math.cos(angle), 2000 * Math.sin(angle))
  })
  const order = orderStopsAutomatically({...round, goingToSchool: true, points})
  expect([...order].sort((a, b) => a - b)).toEqual(points.map((_, index) => index))
  const way = [school, ...order.map(index => points[index]!), school]
  const length = way.slice(1).reduce((sum, point, index) => sum + distanceBetween(way[index]!, point), 0)
  expect(length).toBeLessThan(1.05 * (2 * 2000 + (2 * Math.PI * 2000 * 39) / 40))
})
