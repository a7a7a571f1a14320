import {expect, test} from 'vitest'
import {TripMapCameraHandle} from '#/school/transport/TripMapCameraHandle'

const school = {latitude: 33.5, longitude: 36.3}
const padding = {left: 1, top: 2, right: 3, bottom: 4}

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
