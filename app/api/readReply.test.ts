import {expect, test} from 'vitest'
import type {Operation} from '#/api/Operation'
import {readReply} from '#/api/readReply'
import {UnexpectedReplyError} from '#/api/UnexpectedReplyError'

const personFields = {id: 'text', name: 'text?', __typename: 'text'} as const

const lessonList: Operation<unknown, void> = {
  name: 'LessonList',
  kind: 'query',
  root: 'lessonList',
  signature: '',
  arguments: '',
  variables: {},
  reply: {
    total: 'int',
    items: [
      {
        '...PersonFields': personFields,
        hours: 'float',
        open: 'flag?',
        day: 'DayOfWeek?',
        rows: 'text[][]?',
        details: 'json?',
        room: [{id: 'text'}, '?'],
      },
      '[]',
    ],
  },
}

const lesson = {
  id: 'l1',
  name: 'Physics',
  __typename: 'Lesson',
  hours: 2,
  open: true,
  day: 'MONDAY',
  rows: [['a', 'b'], []],
  details: {any: [1, null]},
  room: {id: 'r1'},
}

const reply = (items: unknown, total: unknown = 1) => ({lessonList: {total, items}, __typename: 'Query'})

test('a reply that fits is answered as it came', () => {
  const data = reply([lesson, {...lesson, hours: 1.5, day: 'A_NEW_DAY', open: null, rows: null, room: null}])
  const copy = structuredClone(data)
  expect(readReply(lessonList, data)).toBe(data.lessonList)
  expect(data).toEqual(copy)
})

test('what may be null and is missing becomes null', () => {
  const {id, __typename, hours} = lesson
  expect(readReply(lessonList, reply([{id, __typename, hours}]))).toEqual({
    total: 1,
    items: [
      {id, __typename, hours, name: null, open: null, day: null, rows: null, details: null, room: null},
    ],
  })
})

test.each([
  ['text in place of a whole number', reply([], '1'), 'lessonList.total should be a whole number'],
  ['a fraction in place of a whole number', reply([], 1.5), 'lessonList.total should be a whole number'],
  ['null in place of a list', reply(null), 'lessonList.items should be a list'],
  ['null in a list', reply([null]), 'lessonList.items[0] should be a record'],
  ['a list in place of a record', reply([[]]), 'lessonList.items[0] should be a record'],
  ['a missing key', reply([lesson, {...lesson, id: undefined}]), 'lessonList.items[1].id should be text'],
  ['a number for a word', reply([{...lesson, day: 1}]), 'lessonList.items[0].day should be text'],
  ['text for a number', reply([{...lesson, hours: '2'}]), 'lessonList.items[0].hours should be a number'],
  ['text for a flag', reply([{...lesson, open: 'yes'}]), 'lessonList.items[0].open should be true or false'],
  [
    'a number in inner lists',
    reply([{...lesson, rows: [['a'], ['b', 3]]}]),
    'lessonList.items[0].rows[1][1] should be text',
  ],
  [
    'a list as free data',
    reply([{...lesson, details: []}]),
    'lessonList.items[0].details should be a record',
  ],
  ['no type name', {lessonList: {total: 0, items: []}}, '__typename should be text'],
  ['no data', null, 'should be a record'],
])('%s fails the whole reply and says where', (_case, data, message) => {
  expect(() => readReply(lessonList, data)).toThrow(new UnexpectedReplyError(`LessonList: ${message}`))
})
