import {
  type GraphQLObjectType,
  type GraphQLOutputType,
  getNamedType,
  isListType,
  isNonNullType,
} from 'graphql'
import type {School} from './School'

/** Works a field out from the record and its school. */
export type Computed = (record: never, school: School) => unknown

/**
 * The empty fields of a new record, and getters for fields that are not stored: computed fields, and linked records
 * such as `section.grade` for `section.grade_id`. A link that the schema requires also finds a removed record.
 */
export function recordShape(type: GraphQLObjectType, computed: Record<string, Computed>, school: School) {
  const fields = type.getFields()
  const empty: Record<string, unknown> = {}
  const getters: PropertyDescriptorMap = {}

  for (const {name, type: fieldType} of Object.values(fields)) {
    const compute = computed[name] ?? linkedRecords(name, fieldType, Object.keys(fields))
    if (compute) getters[name] = {get: getter(compute, school)}
    else empty[name] = emptyValue(fieldType)
  }
  return {empty, prototype: Object.create(null, getters) as object}
}

function getter(compute: Computed, school: School) {
  return function (this: never) {
    return compute(this, school)
  }
}

function linkedRecords(name: string, type: GraphQLOutputType, siblings: string[]): Computed | undefined {
  const one = name.replace(/s$/, '')
  const idField = [`${name}_id`, `${name}_user_id`].find(id => siblings.includes(id))
  const idsField = [`${one}_ids`, `${one}_user_ids`].find(ids => siblings.includes(ids))
  const linked = getNamedType(type).name as 'User'
  if (idField && isNonNullType(type))
    return (record: Record<string, string>, {[linked]: records}) => records.findEver(record[idField]!)
  if (idField)
    return (record: Record<string, string>, {[linked]: records}) => records.find(record[idField]) ?? null
  if (idsField)
    return (record: Record<string, string[]>, {[linked]: records}) => records.these(record[idsField])
  return undefined
}

/** Undefined for a required text, enum or record: the rule that adds the record must give a value. */
function emptyValue(type: GraphQLOutputType) {
  if (!isNonNullType(type)) return null
  if (isListType(type.ofType)) return []
  return {Boolean: false, Int: 0, Float: 0}[getNamedType(type).name]
}
