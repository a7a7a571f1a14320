/*
 * Checks both stores through the real preferences: what was saved is read back, then the stored
 * text is spoiled by hand to see what survives. Single bad points are dropped, while a value that
 * is unreadable as a whole is removed from the device.
 */
import {beforeEach, expect, test} from 'vitest'
import type {GpsPoint} from '#/features/trip-tracking/GpsPoint'
import {GpsQueueStore} from '#/features/trip-tracking/GpsQueueStore'
import {RunningTripMarkerStore} from '#/features/trip-tracking/RunningTripMarkerStore'
import {preferences} from '#/platform/preferences'
import {randomId} from '#/platform/random-id'

const store = new GpsQueueStore()
/**
 * Seconds above 59 carry over into minutes, so index 599 becomes 07:09:59 and all points have
 * different times.
 */
const pointAt = (second: number): GpsPoint => ({
  clientPointId: randomId(),
  latitude: 33.5,
  longitude: 36.3,
  recordedAt: new Date(Date.UTC(2026, 0, 5, 7, 0, second)),
  speed: 8,
})

beforeEach(() => Promise.all(preferences.keys().map(key => preferences.remove(key))))

test('the newest 500 points outlive a restart, without those that cannot be read', async () => {
  const points = Array.from({length: 600}, (_, index) => pointAt(index))
  await store.saveQueue('trip-1', points)
  // Points 100 to 599 are left. Heading and accuracy come back as undefined, which `toEqual`
  // treats like a missing property.
  expect(store.loadQueue()).toEqual({tripId: 'trip-1', points: points.slice(-500)})

  const stored = JSON.parse(preferences.get('driver_gps_queue')!)
  // Of the last five points four are spoiled, each in another field or altogether, so just the
  // newest is still readable.
  stored.points = stored.points.slice(-5)
  stored.points[0].recordedAt = 'soon'
  stored.points[1].clientPointId = '7'
  stored.points[2].latitude = null
  stored.points[3] = null
  await preferences.set('driver_gps_queue', JSON.stringify(stored))
  expect(store.loadQueue()?.points).toEqual(points.slice(-1))
})

test.each(['{', 'null', '{"trip_id": 7, "points": []}', '{"trip_id": "trip-1", "points": {}}'])(
  'what is no queue at all is cleared: %s',
  async text => {
    await preferences.set('driver_gps_queue', text)
    expect(store.loadQueue()).toBeUndefined()
    expect(preferences.get('driver_gps_queue')).toBeUndefined()
  },
)

test('the trip of this device is remembered until that very trip is over', async () => {
  const marker = new RunningTripMarkerStore()
  const trip = {tripId: 'trip-1', busId: 'bus-1', label: 'الحافلة 1'}
  await marker.save(trip)
  await marker.clearIfTrip('trip-2')
  expect(marker.read()).toEqual(trip)
  await marker.clearIfTrip('trip-1')
  expect(marker.read()).toBeUndefined()

  await preferences.set('device_running_trip', '{"trip_id": "trip-1"}')
  // Without a bus id the marker is of no use, and reading it also removes it.
  expect(marker.read()).toBeUndefined()
  expect(preferences.get('device_running_trip')).toBeUndefined()
})
