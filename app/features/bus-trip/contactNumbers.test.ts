import {expect, test} from 'vitest'
import {contactNumbersOf, dialAddress} from '#/features/bus-trip/showTripContactsSheet'
import type {BusTripStudentContact} from '#/school/transport/records'

const contact = (name: string, more: Partial<BusTripStudentContact>): BusTripStudentContact => ({
  __typename: 'BusStudentContact',
  ...{name, phone: null, phone_secondary: null, relationship: null},
  ...{is_primary: false, kind: 'PARENT', priority: null},
  ...more,
})

test('parents come first, then whom to call in an emergency; who has no number is left out', () => {
  const numbers = contactNumbersOf([
    contact('Uncle', {kind: 'EMERGENCY', phone: '3'}),
    contact('Neighbour', {kind: 'EMERGENCY', phone: '2', priority: 1}),
    contact('Father', {phone: ' '}),
    contact('Aunt', {phone_secondary: '1'}),
    contact('Mother', {phone: '0', phone_secondary: '00', is_primary: true}),
  ])
  expect(numbers.map(({contact: {name}, number, isSecond}) => `${name} ${number} ${isSecond}`)).toEqual([
    'Mother 0 false',
    'Mother 00 true',
    'Aunt 1 true',
    'Neighbour 2 false',
    'Uncle 3 false',
  ])
})

test.each([
  ['0930 005-907', 'tel:0930005907'],
  ['+٩٦٣ ٩٣٠', 'tel:+963930'],
  ['*100#', 'tel:*100%23'],
])('%s can be dialled', (number, address) => expect(dialAddress(number)).toBe(address))
