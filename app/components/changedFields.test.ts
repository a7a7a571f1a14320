import {expect, test} from 'vitest'
import {changedFields} from '#/components/changedFields'

const opened = {name: 'أ ', phone: '011', note: null, capacity: 0, days: [5, 6]}

test.each([
  [{name: 'أ', phone: '011', note: '', capacity: 0, days: [5, 6]}, undefined],
  [
    {name: ' ب ', phone: '', capacity: null},
    {name: 'ب', phone: '', capacity: null},
  ],
  [
    {note: 'x', days: [5]},
    {note: 'x', days: [5]},
  ],
])('of %j is sent %j', (fields, sent) => {
  expect(changedFields<object>(opened, fields)).toEqual(sent)
})
