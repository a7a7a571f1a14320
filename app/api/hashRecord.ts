import {knownWord} from '#/api/knownWord'
import type {JsonObject, Kind} from '#/api/Operation'
import {type Shape, shapeOf} from '#/api/shapeOf'

/**
 * A number that is the same for values that `equalRecords` finds equal, and rarely for others. Like `equalRecords`, a
 * part of what the API offers that no page needs today.
 */
export function hashRecord<Value>(kind: Kind, value: Value): number {
  return hash(value, shapeOf(kind))
}

function hash(value: unknown, shape: Shape): number {
  if (value === undefined || value === null) return hashText(String(value))
  switch (shape.form) {
    case 'record':
      return hashAll(shape.members.map(({key, shape: member}) => hash((value as JsonObject)[key], member)))
    case 'list':
      return hashAll((value as unknown[]).map(element => hash(element, shape.element!)))
    case 'word':
      return hashText(knownWord(shape.enumeration!, value as string))
    case 'json':
      return hashText(JSON.stringify(value))
    default:
      return hashText(String(value))
  }
}

function hashText(text: string): number {
  return hashAll(Array.from(text, letter => letter.charCodeAt(0)))
}

function hashAll(parts: readonly number[]): number {
  return parts.reduce((sum, part) => (Math.imul(sum, 31) + part) | 0, 17)
}
