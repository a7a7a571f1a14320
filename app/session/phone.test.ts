import {expect, test} from 'vitest'
import {editedDigits, editedPhoneNumber, normalizePhoneNumber, phoneIsValid} from '#/session/phone'

test.each([
  ['+963 912 345 678', '0912345678'],
  ['(00963) 912-345-678', '0912345678'],
  ['٩٦٣٩١٢٣٤٥٦٧٨', '0912345678'],
  ['0912 345 678', '0912 345 678'],
  ['96391234567', '96391234567'],
])('the number %j is shown as %j', (text, local) => {
  expect(normalizePhoneNumber(text)).toBe(local)
})

test.each([
  ['٠٩۱۲ 345 678 9', '0912345678'],
  ['\u202a+963 912 345 678\u202c', '0912345678'],
  ['96391', '96391'],
])('a phone field takes %j as %j', (text, shown) => {
  expect(editedPhoneNumber(text, '')).toBe(shown)
})

test.each([
  ['a digit too many', '0912345678', '09312345678', undefined],
  ['another number over the end of one', '0912345678', '0912345678+963 933 000 111', '0933000111'],
])('a phone field refuses what has no room, but takes a whole number: %s', (_, before, typed, shown) => {
  expect(editedPhoneNumber(typed, before)).toBe(shown)
})

test.each([
  ['12', '12٤٨٢٩١٣', '482913'],
  ['12', '124829', '124829'],
  ['482913', '4825913', undefined],
])('a code field with %j that is made %j holds %j', (before, typed, shown) => {
  expect(editedDigits(before, typed, 6)).toBe(shown)
})

test.each([
  ['٠٩١٢-٣٤٥ (٦٧٨)', true],
  ['0812345678', false],
  ['09123456789', false],
])('%j is a number: %s', (text, valid) => {
  expect(phoneIsValid(text)).toBe(valid)
})
