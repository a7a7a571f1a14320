import {expect, test} from 'vitest'
import {dropPlace} from '#/components/dropPlace'

// The second row is three times as high as the others.
const heights = [60, 180, 60, 60]

test.each([
  [0, 0, 0],
  [0, 90, 0],
  [0, 91, 1],
  [0, 211, 2],
  [0, 9999, 3],
  [3, -31, 2],
  [3, -151, 1],
  [3, -9999, 0],
])('the row at %i, dragged by %i, lands at %i', (from, distance, place) => {
  expect(dropPlace(heights, from, distance)).toBe(place)
})
