import {expect, test} from 'vitest'
import {normalizePhoneNumber, phoneIsValid, typedPhoneNumber} from '#/session/phone'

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
  expect(typedPhoneNumber(text)).toBe(shown)
})

test.each([
  ['٠٩١٢-٣٤٥ (٦٧٨)', true],
  ['0812345678', false],
  ['09123456789', false],
])('%j is a number: %s', (text, valid) => {
  expect(phoneIsValid(text)).toBe(valid)
})
