import {expect, test} from 'vitest'
import {bearingBetween, distanceBetween, pointAlong} from '#/components/map/geodesy'

const damascus = {latitude: 33.5138, longitude: 36.2765}

// The first is a known line between two mountains in Australia.
test.each([
  [
    {latitude: -37.95103341666667, longitude: 144.42486788888888},
    {latitude: -37.65282113888889, longitude: 143.92649552777777},
    54972,
    -53.1318,
  ],
  [{latitude: 0, longitude: 0}, {latitude: 0, longitude: 1}, 111319, 90],
  [damascus, {latitude: 33.5147, longitude: 36.2765}, 100, 0],
  [damascus, damascus, 0, 0],
])('the way from %o to %o is %d m long', (from, to, metres, bearing) => {
  expect(distanceBetween(from, to)).toBe(metres)
  expect(bearingBetween(from, to)).toBeCloseTo(bearing, 3)
  const end = pointAlong(from, bearingBetween(from, to), distanceBetween(from, to))
  expect(distanceBetween(end, to)).toBeLessThanOrEqual(1)
})
