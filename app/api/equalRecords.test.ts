import {expect, test} from 'vitest'
import {equalRecords} from '#/api/equalRecords'
import {hashRecord} from '#/api/hashRecord'
import type {Kind} from '#/api/Operation'

const kind = {
  id: 'text',
  score: 'float?',
  status: 'UserStatus?',
  tags: 'text[]?',
  parts: [{name: 'text?'}, '[]?'],
  details: 'json?',
} satisfies Kind

const plan = {id: 'p1', score: 0, status: 'ACTIVE', tags: ['a', 'b'], parts: [{name: 'x'}], details: {a: [1]}}

test.each([
  ['a copy', structuredClone(plan)],
  ['zero of the other sign', {...plan, score: -0}],
  ['keys in another order', Object.fromEntries(Object.entries(plan).reverse())],
  ['a key that is not described', {...plan, more: true}],
])('%s is equal and has the same hash', (_case, other) => {
  expect(equalRecords<object>(kind, plan, other)).toBe(true)
  expect(hashRecord(kind, other)).toBe(hashRecord(kind, plan))
})

test.each([
  ['other text', {...plan, id: 'p2'}],
  ['a known word for another', {...plan, status: 'INVITED'}],
  ['an unknown word for a known one', {...plan, status: 'WAIVED'}],
  ['a list in another order', {...plan, tags: ['b', 'a']}],
  ['a longer list', {...plan, tags: ['a', 'b', 'c']}],
  ['an empty list for none', {...plan, tags: []}, {...plan, tags: null}],
  ['null for an absent key', {id: 'p1', tags: null}, {id: 'p1'}],
  ['a nested difference', {...plan, parts: [{name: null}]}],
  ['other free data', {...plan, details: {a: [2]}}],
])('%s differs, whichever side it is on', (_case, one, other = plan) => {
  expect(equalRecords<object>(kind, one, other)).toBe(false)
  expect(equalRecords<object>(kind, other, one)).toBe(false)
  expect(hashRecord(kind, one)).not.toBe(hashRecord(kind, other))
})

test('words that are not known are all alike', () => {
  const [one, other] = [
    {...plan, status: 'WAIVED'},
    {...plan, status: 'SPLIT'},
  ]
  expect(equalRecords(kind, one, other)).toBe(true)
  expect(hashRecord(kind, one)).toBe(hashRecord(kind, other))
})

test('a number that is none equals nothing but its own record', () => {
  const broken = {...plan, score: Number.NaN}
  expect(equalRecords(kind, broken, broken)).toBe(true)
  expect(equalRecords(kind, broken, {...broken})).toBe(false)
})
