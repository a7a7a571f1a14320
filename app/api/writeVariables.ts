import type {JsonObject, Operation} from '#/api/Operation'
import {type Shape, shapeOf} from '#/api/shapeOf'

/**
 * The variables as they are sent: the declared keys alone, in their order. A key that is missing or undefined
 * is left out, which leaves the server's value as it is; null empties it.
 */
export function writeVariables<Variables>(
  operation: Operation<unknown, Variables>,
  variables: Variables,
): JsonObject {
  return writeValue(variables ?? {}, shapeOf(operation.variables)) as JsonObject
}

function writeValue(value: unknown, shape: Shape): unknown {
  if (value === null) return null
  if (shape.form === 'list') return (value as unknown[]).map(element => writeValue(element, shape.element!))
  if (shape.form !== 'record') return value
  const record = value as JsonObject
  const written = shape.members.flatMap(({key, shape}) =>
    record[key] === undefined ? [] : [[key, writeValue(record[key], shape)] as const],
  )
  return Object.fromEntries(written)
}
