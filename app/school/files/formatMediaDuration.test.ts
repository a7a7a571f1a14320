import {expect, test} from 'vitest'
import {formatMediaDuration} from '#/school/files/formatMediaDuration'

test.each([
  [5_000, '0:05'],
  [754_000, '12:34'],
  [3_723_000, '1:02:03'],
  [0, ''],
  [undefined, ''],
])('%s ms are “%s”', (milliseconds, text) => {
  expect(formatMediaDuration(milliseconds)).toBe(text)
})
