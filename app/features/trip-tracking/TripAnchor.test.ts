/*
 * Tests the limits within which a position is believed, given an anchor of place and time, and
 * which position may become that anchor.
 */
import {expect, test} from 'vitest'
import {pointAlong} from '#/components/map/geodesy'
import {anchoredBy, isPlausible} from '#/features/trip-tracking/TripAnchor'

const school = {latitude: 33.5138, longitude: 36.2765}
const start = new Date('2026-01-05T07:00:00Z')
const anchor = {point: school, at: start}

const positionAt = (metres: number, seconds: number, accuracy?: number) => ({
  ...pointAlong(school, 45, metres),
  clientPointId: '',
  recordedAt: new Date(start.getTime() + seconds * 1000),
  accuracy,
})

// Pairs on either side of a limit: 705 m in 10 s passes and 706 m does not; before the anchor the
// limit is 150 m. An infinite accuracy passes like a missing one.
test.each([
  [705, 10, 5, true],
  [706, 10, 5, false],
  // Recorded before the anchor.
  [150, -60, 5, true],
  [151, -60, 5, false],
  [0, 0, 100, true],
  [0, 0, 100.5, false],
  [0, 0, Number.POSITIVE_INFINITY, true],
  [0, 0, undefined, true],
])(
  'a position %d m away after %d s, exact to %s m, is believed: %s',
  (metres, seconds, accuracy, isBelieved) => {
    expect(isPlausible(positionAt(metres, seconds, accuracy), anchor)).toBe(isBelieved)
  },
)

test('the first precise position anchors a trip, and none after it', () => {
  expect(anchoredBy({}, positionAt(0, 0, 50.5))).toEqual({})
  expect(anchoredBy({}, positionAt(0, 0))).toEqual({})
  const anchored = anchoredBy({}, positionAt(0, 0, 50))
  expect(anchored.at).toEqual(start)
  // `toBe` asks for the very same object: an anchored trip keeps its anchor, even when a more
  // precise position follows.
  expect(anchoredBy(anchored, positionAt(500, 60, 5))).toBe(anchored)
})
