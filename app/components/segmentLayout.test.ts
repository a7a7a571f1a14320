import {expect, test} from 'vitest'
import {segmentLayout} from '#/components/segmentLayout'

// Three options of 50, each with an icon: 246 without the icons, 324 with them, and 8 for the track.
test.each([
  [332, false, 'icons'],
  [331, false, 'labels'],
  [254, false, 'labels'],
  [253, false, 'pills'],
  [100, true, 'icons'],
])('a control %i wide, keeping its track: %s, shows %s', (room, keepSegmented, expected) => {
  expect(segmentLayout({room, labels: 150, options: 3, icons: 3, keepSegmented})).toBe(expected)
})
