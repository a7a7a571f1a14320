import {execute, GraphQLError, type GraphQLFieldResolver, parse, validate} from 'graphql'
import type {Call} from './Call'
import {notBuiltYet, Refusal, type RefusalCode} from './refusals'
import {schema} from './schema'

export interface GraphQLRequest {
  readonly query: string
  readonly operationName?: string | null
  readonly variables?: Record<string, unknown> | null
}

/** Carries out one GraphQL request. Errors become part of the answer, in the caller's language. */
export async function executeRequest(call: Call, {query, operationName, variables}: GraphQLRequest) {
  const document = readDocument(query)
  if (Array.isArray(document)) return {errors: document}

  const {data, errors} = await execute({
    schema,
    document,
    contextValue: call,
    fieldResolver: resolveField,
    variableValues: variables ?? null,
    operationName: operationName ?? null,
  })
  return errors ? {data, errors: errors.map(error => tellError(error, call))} : {data}
}

const resolveField: GraphQLFieldResolver<Record<string, unknown>, Call> = (source, args, call, info) => {
  const {queries, mutations, perViewer} = call.service.rules
  const field = info.fieldName
  if (info.path.prev) {
    const resolve = perViewer[info.parentType.name]?.[field]
    return resolve ? resolve(source as never, call) : source[field]
  }
  const rule = (info.operation.operation === 'query' ? queries : mutations)[field]
  if (!rule) throw notBuiltYet(field)
  return rule(call, args)
}

const knownDocuments = new Map<string, ReturnType<typeof parse>>()

function readDocument(text: string) {
  const known = knownDocuments.get(text)
  if (known) return known
  try {
    const document = parse(text, {noLocation: true})
    const errors = validate(schema, document)
    if (errors.length > 0) return errors.map(error => withCode(error, 'BAD_USER_INPUT'))
    if (knownDocuments.size > 1000) knownDocuments.clear()
    knownDocuments.set(text, document)
    return document
  } catch (error) {
    return [withCode(error as GraphQLError, 'BAD_USER_INPUT')]
  }
}

function tellError(error: GraphQLError, call: Call): GraphQLError {
  const cause = error.originalError
  if (cause instanceof Refusal) return cause.toGraphQL(call.language, error.path)
  if (!cause) return withCode(error, 'BAD_USER_INPUT')
  console.error(cause)
  return withCode(error, 'INTERNAL_SERVER_ERROR')
}

const withCode = (error: GraphQLError, code: RefusalCode) =>
  new GraphQLError(error.message, {path: error.path ?? null, extensions: {code}})
