import {expect, test} from 'vitest'
import {uniteRules} from './Rules'

test('two files that answer the same operation are told by name', () => {
  const rules = {mutations: {gradeDelete: () => null as never}}
  expect(() => uniteRules({'academic.ts': rules, 'calendar.ts': {}, 'grades.ts': rules})).toThrow(
    'academic.ts and grades.ts both answer gradeDelete',
  )
})
