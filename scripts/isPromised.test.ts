import {buildSchema} from 'graphql'
import {expect, test} from 'vitest'
import {isPromised} from './isPromised'

test.each([
  ['String!', 'String!', true],
  ['String!', 'String', false],
  ['String', 'String!', true],
  ['ID', 'Int', false],
  ['Color', 'String', true],
  ['Float', 'Int', true],
  ['Int', 'Float', false],
  ['Boolean', 'String', false],
  ['Pupil', 'Student', true],
  ['Pupil', 'ID', false],
  ['[String!]', 'String', false],
  ['String', '[String]', false],
  ['[String!]', '[String]', false],
  ['[[Int]]', '[[String]]', false],
  ['Int', 'Money', true],
  ['[Pupil]', 'Money', true],
])('where the program reads %s, %s will do: %s', (expected, found, isEnough) => {
  const {here, there} = buildSchema(`
    scalar Money
    enum Color {RED}
    type Pupil {name: String}
    type Student {id: ID}
    type Query {here: ${expected} there: ${found}}
  `)
    .getQueryType()!
    .getFields()
  expect(isPromised(here!.type, there!.type)).toBe(isEnough)
})
