import {mkdirSync, mkdtempSync, readdirSync, readFileSync, rmSync, writeFileSync} from 'node:fs'
import {tmpdir} from 'node:os'
import {dirname, join} from 'node:path'
import {afterEach, beforeEach, expect, test} from 'vitest'
import {generateApi} from './generate-api'

let root: string

beforeEach(() => {
  root = mkdtempSync(join(tmpdir(), 'api-'))
  write('api/school.graphql', 'type Query {grade(id: ID!): Grade!} type Grade {name: String! next: Grade}')
  write('grades/fragments.graphql', 'fragment GradeFields on Grade {name}')
})

afterEach(() => rmSync(root, {recursive: true}))

function write(path: string, text: string) {
  const file = join(root, 'app', path)
  mkdirSync(dirname(file), {recursive: true})
  writeFileSync(file, text)
}

test.each([
  [
    'a field that does not exist',
    'grade(id: $id) {nme}',
    'Cannot query field "nme" on type "Grade". Did you mean "name"?',
  ],
  [
    'an argument of another type',
    'grade(id: [$id]) {name}',
    'Arguments take a variable and nothing else, as in (input: $input).',
  ],
  ['a renamed field', 'grade(id: $id) {title: name}', '"title" renames a field; fields keep their names.'],
  [
    'a second root field',
    'grade(id: $id) {name} __typename',
    'An operation asks for exactly one root field.',
  ],
])('refuses %s, and says where', (_case, selection, problem) => {
  write('grades/operations.graphql', `query GradeGet($id: ID!) {\n  ${selection}\n}`)
  expect(generateApi(root).join('\n')).toMatch(/^app\/grades\/operations.graphql:\d:\d+ GradeGet: /)
  expect(generateApi(root).join('\n')).toContain(problem)
})

test('one refused document does not keep the others from their types', () => {
  write('grades/operations.graphql', 'query GradeGet($id: ID!) {grade(id: $id) {...GradeFields}}')
  write('rooms/operations.graphql', 'query RoomGet {room {name}}')
  write('old/operations.generated.ts', '')
  expect(generateApi(root)).toEqual([
    'app/rooms/operations.graphql:1:16 RoomGet: Cannot query field "room" on type "Query".',
  ])
  const files = readdirSync(join(root, 'app'), {recursive: true, encoding: 'utf8'})
  expect(files.filter(file => file.endsWith('operations.generated.ts'))).toEqual([
    'grades/operations.generated.ts',
  ])
  expect(readFileSync(join(root, 'app/grades/operations.generated.ts'), 'utf8')).toContain(
    'export const gradeGet: Query<GradeFields, GradeGetVariables>',
  )
})
