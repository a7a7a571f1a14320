import {type GraphQLType, getNullableType, isEnumType, isListType, isNonNullType, isScalarType} from 'graphql'

/** What replies are checked for. */
const forms: {readonly [scalar: string]: string} = {
  ID: 'text',
  String: 'text',
  DateTime: 'text',
  Int: 'whole number',
  Float: 'number',
  Boolean: 'yes or no',
}

/** A scalar of a service's own says nothing about its form. */
const formOf = (type: GraphQLType): string | undefined =>
  isEnumType(type) ? 'text' : isScalarType(type) ? forms[type.name] : isListType(type) ? 'list' : 'record'

/**
 * Whether a reply with a `found` value can be read where the program counts on an `expected` one. Names do not matter:
 * records may be called otherwise.
 */
export function isPromised(expected: GraphQLType, found: GraphQLType): boolean {
  if (isNonNullType(expected)) return isNonNullType(found) && isPromised(expected.ofType, found.ofType)
  const value = getNullableType(found)
  if (isListType(expected) && isListType(value)) return isPromised(expected.ofType, value.ofType)
  const [wanted, there] = [formOf(expected), formOf(value)]
  if (wanted === undefined || there === undefined) return true
  return wanted === there || (wanted === 'number' && there === 'whole number')
}
