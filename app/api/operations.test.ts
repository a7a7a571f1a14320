/// <reference types="vite/types/importMeta.d.ts" />
import {readFileSync} from 'node:fs'
import {buildSchema, isObjectType, parse, validate} from 'graphql'
import {expect, test} from 'vitest'
import type {Operation} from '#/api/Operation'
import {readReply} from '#/api/readReply'
import {sampleReply} from '#/api/sampleReply'
import {writeDocument} from '#/api/writeDocument'

const modules = import.meta.glob<Record<string, object>>('/app/**/*operations.generated.ts', {eager: true})
const operations = Object.values(modules).flatMap(module =>
  Object.values(module).filter((value): value is Operation<unknown, never> => 'root' in value),
)

test('the schema answers every operation, and the answer is read unchanged', () => {
  expect(operations.length).toBeGreaterThan(0)
  for (const operation of operations) {
    for (const empty of [false, true]) {
      const data = sampleReply(operation, {empty})
      const text = JSON.stringify(data)
      expect(readReply(operation, data)).toBe(data[operation.root])
      expect(JSON.stringify(data)).toBe(text)
    }
  }
})

test('a server that calls its types of records otherwise answers every operation', () => {
  const text = readFileSync(new URL('school.graphql', import.meta.url), 'utf8')
  const records = Object.values(buildSchema(text).getTypeMap()).filter(isObjectType)
  const names = records.map(({name}) => name).filter(name => !/^(__.*|Query|Mutation)$/.test(name))
  const renamed = text.replaceAll(new RegExp(`\\b(${names.join('|')})\\b`, 'g'), 'Their$1')
  const theirs = buildSchema(renamed)
  for (const operation of operations) {
    expect(validate(theirs, parse(writeDocument(operation)))).toEqual([])
  }
})
