import type {JsonObject, Kind} from '#/api/Operation'
import {type Shape, shapeOf} from '#/api/shapeOf'

/**
 * Whether two values of one kind (an operation's `reply` or `variables`, a fragment's `fields`) say the same.
 * A key that is absent differs from one that holds null; words that are not known are all alike.
 */
export function equalRecords<Value>(kind: Kind, a: Value, b: Value): boolean {
  return isEqual(a, b, shapeOf(kind))
}

function isEqual(a: unknown, b: unknown, shape: Shape): boolean {
  if (a === b) return true
  if (a === null || b === null || a === undefined || b === undefined) return false
  switch (shape.form) {
    case 'record': {
      for (const {key, shape: member} of shape.members) {
        const [one, other] = [(a as JsonObject)[key], (b as JsonObject)[key]]
        if (one !== other && !isEqual(one, other, member)) return false
      }
      return true
    }
    case 'list': {
      const [as, bs] = [a as unknown[], b as unknown[]]
      return (
        as.length === bs.length && as.every((element, index) => isEqual(element, bs[index], shape.element!))
      )
    }
    case 'word':
      return !shape.words.includes(a as string) && !shape.words.includes(b as string)
    case 'json':
      return JSON.stringify(a) === JSON.stringify(b)
    default:
      return false
  }
}
