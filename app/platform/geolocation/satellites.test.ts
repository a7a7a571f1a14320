import {expect, test, vi} from 'vitest'
import {followSatellites, needsSatellites} from '#/platform/geolocation/satellites'

const phone = vi.hoisted(() => ({
  tell: (_: object) => {},
  needsSatellites: () => true,
  followSatellites: vi.fn(async () => {}),
  addListener(_: string, listener: (location: object) => void) {
    phone.tell = listener
  },
}))

vi.mock('expo', () => ({NativeModule: Object, requireOptionalNativeModule: () => phone}))

const fail = (error: unknown) => {
  throw error
}

test('a phone without Google’s services looks for its place for as long as anybody wants to know it', () => {
  expect(needsSatellites()).toBe(true)
  const heard = {page: 0, trip: 0}
  const leavePage = followSatellites(({latitude}) => (heard.page = latitude), fail)
  const endTrip = followSatellites(({latitude}) => (heard.trip = latitude), fail)
  phone.tell({
    coords: {latitude: 33.5, longitude: 36.3, accuracy: 5, speed: null, heading: null},
    timestamp: 0,
  })
  leavePage()
  phone.tell({
    coords: {latitude: 33.6, longitude: 36.3, accuracy: 5, speed: null, heading: null},
    timestamp: 1,
  })
  expect(heard).toEqual({page: 33.5, trip: 33.6})
  expect(phone.followSatellites.mock.calls).toEqual([[true]])
  endTrip()
  expect(phone.followSatellites.mock.calls).toEqual([[true], [false]])
})
