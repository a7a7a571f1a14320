import {readFileSync} from 'node:fs'
import {
  buildSchema,
  type GraphQLType,
  graphqlSync,
  isEnumType,
  isInputObjectType,
  isListType,
  isNonNullType,
  isObjectType,
  parse,
  typeFromAST,
} from 'graphql'
import type {JsonObject, Operation} from '#/api/Operation'
import {writeDocument} from '#/api/writeDocument'

const schema = buildSchema(readFileSync(new URL('school.graphql', import.meta.url), 'utf8'))

/** For tests: the `data` of a reply as the schema promises it, with everything in it or with all nulls it allows. */
export function sampleReply(operation: Operation<unknown, never>, {empty = false} = {}): JsonObject {
  const source = writeDocument(operation)
  const [definition] = parse(source).definitions
  const variables = definition?.kind === 'OperationDefinition' ? (definition.variableDefinitions ?? []) : []
  const {data, errors} = graphqlSync({
    schema,
    source,
    variableValues: Object.fromEntries(
      variables.map(({variable, type}) => [
        variable.name.value,
        sample(typeFromAST(schema, type as never)!, false),
      ]),
    ),
    fieldResolver: (_source, _args, _context, {returnType}) => sample(returnType, empty),
  })
  if (errors) throw errors[0]
  // The executor's records have no prototype; a parsed reply's do.
  return JSON.parse(JSON.stringify(data))
}

function sample(type: GraphQLType, empty: boolean): unknown {
  if (!isNonNullType(type)) return empty ? null : sampleValue(type, empty)
  return sampleValue(type.ofType, empty)
}

function sampleValue(type: GraphQLType, empty: boolean): unknown {
  if (isListType(type)) return empty ? [] : [sample(type.ofType, empty), sample(type.ofType, empty)]
  if (isEnumType(type)) return type.getValues()[0]!.value
  // The executor asks for an object's fields one by one.
  if (isObjectType(type)) return {}
  if (isInputObjectType(type)) {
    const required = Object.values(type.getFields()).filter(field => isNonNullType(field.type))
    return Object.fromEntries(required.map(field => [field.name, sample(field.type, empty)]))
  }
  return {Int: 3, Float: 1.5, Boolean: true, JSON: {note: 'kept'}}[String(type)] ?? 'text'
}
