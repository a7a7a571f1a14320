import {expect, test} from 'vitest'
import {nameInitials} from '#/session/nameInitials'

test.each([
  ['أبو خالد الحمصي', 'أ ا'],
  ['هدى الخطيب', 'هـ ا'],
  ['anna  van Dyke ', 'AD'],
  ['(أم عمر) 🌷', 'أ ع'],
  ['سارة', 'س'],
  ['0911000001', ''],
])('%s is shown as %s', (name, letters) => {
  expect(nameInitials(name)).toBe(letters)
})
