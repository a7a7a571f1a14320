import {knownWord} from '#/api/knownWord'
import type {JsonObject, Kind} from '#/api/Operation'
import {type Shape, shapeOf} from '#/api/shapeOf'

/**
 * The server's records compare by value. No page needs that today, since states are compared by their identity; it stays
 * as a part of what the API offers, and a test and a bench look after it.
 *
 * Whether two values of one kind (an operation's `reply` or `variables`, a fragment) say the same.
 * A key that is absent differs from one that holds null; words that are not known are all alike.
 */
export function equalRecords<Value>(kind: Kind, a: Value, b: Value): boolean {
  return isEqual(a, b, shapeOf(kind))
}

function isEqual(a: unknown, b: unknown, shape: Shape): boolean {
  if (a === b) return true
  if (a === null || b === null || a === undefined || b === undefined) return false
  switch (shape.form) {
    case 'record':
      return isEqualRecord(a as JsonObject, b as JsonObject, shape)
    case 'list':
      return isEqualList(a as unknown[], b as unknown[], shape.element!)
    case 'word':
      return knownWord(shape.enumeration!, a as string) === knownWord(shape.enumeration!, b as string)
    case 'json':
      return JSON.stringify(a) === JSON.stringify(b)
    default:
      return false
  }
}

// Counted loops: phones run them twice as fast as `for of`, and lists of a thousand records come through here.
function isEqualRecord(a: JsonObject, b: JsonObject, {members}: Shape): boolean {
  for (let index = 0; index < members.length; index++) {
    const member = members[index]!
    const value = a[member.key]
    const other = b[member.key]
    if (value !== other && !isEqual(value, other, member.shape)) return false
  }
  return true
}

function isEqualList(a: readonly unknown[], b: readonly unknown[], element: Shape): boolean {
  if (a.length !== b.length) return false
  for (let index = 0; index < a.length; index++) {
    if (!isEqual(a[index], b[index], element)) return false
  }
  return true
}
