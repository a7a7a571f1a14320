import {expect, test} from 'vitest'
import {editedNumber} from '#/components/format/editedNumber'
import {parseDecimalInput} from '#/components/format/parseDecimalInput'

const typeInto = (keys: string, hasFraction: boolean) =>
  Array.from(keys).reduce((text, key) => editedNumber(text + key, text, hasFraction) ?? text, '')

test.each([
  ['7,5', 7.5],
  ['٧،٥', 7.5],
  ['۱۲٫۵', 12.5],
  [',5', 0.5],
  ['1٬500', 1500],
  // Its third digit would make fifteen hundred one and a half without a word.
  ['1,500', 1.5],
])('%j, typed where a fraction may stand, is %j', (keys, number) => {
  expect(parseDecimalInput(typeInto(keys, true))).toBe(number)
})

test.each([
  ['12', '1x2'],
  ['7.5', '7.5.'],
  ['7.25', '7.251'],
  ['1500', '1,500'],
  ['5', '-5'],
])('%j is not made %j', (before, typed) => {
  expect(editedNumber(typed, before, true)).toBeUndefined()
})

test.each([
  ['1.500.000', 1_500_000, 1_500_000],
  ['\u2066١٬٥٠٠\u2069', 1500, 1500],
  ['1\u00A0500 ', 1500, 1500],
  ['1,500.50', 1500.5, undefined],
  ['1500,5', 1500.5, undefined],
  ['3.5', 3.5, undefined],
  ['1,500', undefined, undefined],
  ['-50', undefined, undefined],
  ['12 30', undefined, undefined],
  ['50 kg', undefined, undefined],
  ['1e3', undefined, undefined],
])('%j, pasted, is %j, and %j where there are whole numbers only', (text, number, whole) => {
  expect(parseDecimalInput(editedNumber(text, '', true) ?? '')).toBe(number)
  expect(parseDecimalInput(editedNumber(text, '', false) ?? '')).toBe(whole)
})

test('a longer fraction that was there already can be changed', () => {
  expect(editedNumber('43.333', '33.333', true)).toBe('43.333')
  expect(editedNumber('5.', '5.2', true)).toBe('5.')
  expect(editedNumber('.', '5.', true)).toBe('')
})
