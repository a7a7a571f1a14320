import type {Kind, Operation} from '#/api/Operation'
import {isFragment, isList} from '#/api/shapeOf'

/**
 * The operation as GraphQL text, without fragments: a fragment has to name its type, and a server with another name for
 * that type would refuse the whole request.
 */
export function writeDocument(operation: Operation<unknown, never>): string {
  const {kind, name, signature, root, reply} = operation
  const field = root + inBrackets(operation.arguments) + writeSelection(reply)
  return `${kind} ${name}${inBrackets(signature)} {${field} __typename}`
}

const inBrackets = (text: string): string => (text ? `(${text})` : '')

function writeSelection(kind: Kind): string {
  const selected = new Set(selectionsOf(kind))
  return selected.size > 0 ? ` {${[...selected].join(' ')}}` : ''
}

function selectionsOf(kind: Kind): readonly string[] {
  const fields = isList(kind) ? kind[0] : kind
  if (typeof fields === 'string') return []
  return Object.entries(fields).flatMap(([key, value]) =>
    isFragment(key) ? selectionsOf(value) : key + writeSelection(value),
  )
}
