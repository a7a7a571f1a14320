import type {Operation} from '#/api/Operation'
import {type Member, type Shape, shapeOf} from '#/api/shapeOf'
import {UnexpectedReplyError} from '#/api/UnexpectedReplyError'

/**
 * The value that an operation asked for, out of the `data` of its reply. The parsed records are not copied:
 * they are checked where they are, and null is put where a key that may be null is missing.
 */
export function readReply<Reply>(operation: Operation<Reply, never>, data: unknown): Reply {
  const fault = readRecord(data, [{key: operation.root, shape: shapeOf(operation.reply)}, typename])
  if (fault) throw new UnexpectedReplyError(`${operation.name}: ${fault.slice(1)}`)
  return (data as Record<string, Reply>)[operation.root] as Reply
}

const typename: Member = {key: '__typename', shape: shapeOf('text')}

/** What does not fit and where, such as `.items[3].name should be text`; undefined when all does. */
function readRecord(value: unknown, members: readonly Member[]): string | undefined {
  if (typeof value !== 'object' || value === null || Array.isArray(value)) return ' should be a record'
  const record = value as Record<string, unknown>
  for (const {key, shape} of members) {
    const member = record[key]
    if (member === undefined && shape.nullable) record[key] = null
    else {
      const fault = readValue(member, shape)
      if (fault) return `.${key}${fault}`
    }
  }
  return undefined
}

function readValue(value: unknown, shape: Shape): string | undefined {
  if (value === null && shape.nullable) return undefined
  switch (shape.form) {
    case 'text':
    case 'word':
      return typeof value === 'string' ? undefined : ' should be text'
    case 'flag':
      return typeof value === 'boolean' ? undefined : ' should be true or false'
    case 'float':
      return typeof value === 'number' ? undefined : ' should be a number'
    case 'int':
      return Number.isInteger(value) ? undefined : ' should be a whole number'
    case 'record':
      return readRecord(value, shape.members)
    case 'json':
      return readRecord(value, [])
    case 'list':
      return Array.isArray(value) ? readList(value, shape.element!) : ' should be a list'
  }
}

function readList(values: readonly unknown[], element: Shape): string | undefined {
  for (let index = 0; index < values.length; index++) {
    const fault = readValue(values[index], element)
    if (fault) return `[${index}]${fault}`
  }
  return undefined
}
