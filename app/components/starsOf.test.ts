import {expect, test} from 'vitest'
import {starsOf} from '#/components/starsOf'

test.each([
  [0, '-----'],
  [2, '**---'],
  [3.24, '***--'],
  [3.25, '***½-'],
  [5, '*****'],
])('%f shows %s', (rating, expected) => {
  expect(
    starsOf(rating)
      .map(star => ({full: '*', half: '½', empty: '-'})[star])
      .join(''),
  ).toBe(expected)
})
