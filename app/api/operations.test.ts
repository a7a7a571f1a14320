/// <reference types="vite/types/importMeta.d.ts" />
import {expect, test} from 'vitest'
import type {Operation} from '#/api/Operation'
import {readReply} from '#/api/readReply'
import {sampleReply} from '#/api/sampleReply'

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
