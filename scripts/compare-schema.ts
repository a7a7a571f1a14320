/*
 * npm run compare -- https://api.school.example: says where a school service differs from what the program asks of it.
 * One that tells its schema to nobody takes a file with that instead (.graphql, or .json as introspection answers).
 */
import {readdirSync, readFileSync} from 'node:fs'
import path from 'node:path'
import {
  buildClientSchema,
  buildSchema,
  findBreakingChanges,
  GraphQLSchema,
  getIntrospectionQuery,
  isInputType,
  parse,
  TypeInfo,
  validate,
  visit,
  visitWithTypeInfo,
} from 'graphql'
import type {Operation} from '#/api/Operation'
import {writeDocument} from '#/api/writeDocument'
import {isPromised} from './isPromised'

const place = process.argv[2] ?? 'http://localhost:4310'
const ours = buildSchema(readFileSync('app/api/school.graphql', 'utf8'))
const theirs = await readTheirs()

const differences = new Set<string>()
for (const operation of await operations()) {
  const document = parse(writeDocument(operation))
  for (const {message} of validate(theirs, document)) differences.add(`${operation.name}: ${message}`)

  const [here, there] = [new TypeInfo(ours), new TypeInfo(theirs)]
  const Field = () => {
    const [expected, found] = [here.getType(), there.getType()]
    if (!expected || !found || isPromised(expected, found)) return
    differences.add(
      `${here.getParentType()}.${here.getFieldDef()?.name}: ${found} there, where the program reads ${expected}`,
    )
  }
  visit(document, visitWithTypeInfo(here, visitWithTypeInfo(there, {Field})))
}
// What is sent within a variable stands in no document.
for (const {description} of findBreakingChanges(inputsOf(ours), inputsOf(theirs)))
  differences.add(description)

console.log([...differences].join('\n') || 'Everything that the program asks for is there.')
process.exitCode = differences.size > 0 ? 1 : 0

async function readTheirs(): Promise<GraphQLSchema> {
  try {
    return await (/^https?:/.test(place) ? ask(place) : read(place))
  } catch (error) {
    const {message, cause} = error as Error
    console.error(`${place} tells no schema: ${cause instanceof Error ? cause.message : message}`)
    process.exit(2)
  }
}

async function ask(address: string): Promise<GraphQLSchema> {
  const answer = await fetch(`${address.replace(/\/+$/, '')}/graphql`, {
    method: 'POST',
    headers: {'content-type': 'application/json'},
    body: JSON.stringify({query: getIntrospectionQuery()}),
  })
  const {data, errors} = await answer.json().catch(() => ({}))
  if (data) return buildClientSchema(data)
  throw new Error(errors?.[0]?.message ?? `it answers ${answer.status}`)
}

function read(file: string): GraphQLSchema {
  const text = readFileSync(file, 'utf8')
  if (!file.endsWith('.json')) return buildSchema(text)
  const told = JSON.parse(text)
  return buildClientSchema(told.data ?? told)
}

async function operations(): Promise<Operation<unknown, never>[]> {
  const files = readdirSync('app', {recursive: true, encoding: 'utf8'}).filter(file =>
    file.endsWith('operations.generated.ts'),
  )
  const modules = await Promise.all(files.map(file => import(path.resolve('app', file))))
  return modules.flatMap(module => Object.values<Operation<unknown, never>>(module)).filter(one => one.root)
}

function inputsOf(schema: GraphQLSchema): GraphQLSchema {
  return new GraphQLSchema({types: Object.values(schema.getTypeMap()).filter(isInputType)})
}
