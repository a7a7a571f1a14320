import type {Operation} from '#/api/Operation'
import {type Member, type Shape, shapeOf} from '#/api/shapeOf'
import {UnexpectedReplyError} from '#/api/UnexpectedReplyError'

/**
 * The value that an operation asked for, out of the `data` of its reply. The parsed records are not copied:
 * they are checked where they are, and null is put where a key that may be null is missing.
 */
export function readReply<Reply>(operation: Operation<Reply, never>, data: unknown): Reply {
  const {name, root, reply} = operation
  const fault = readRecord(data, [{key: root, shape: shapeOf(reply)}, typename])
  if (fault) throw new UnexpectedReplyError(`${name}: ${fault.replace(/^\W/, '')}`)
  return (data as Record<string, Reply>)[root] as Reply
}

const typename: Member = {key: '__typename', shape: shapeOf('text')}

/** What does not fit and where, such as `.items[3].name should be text`; undefined when all does. */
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
    case 'json':
    case 'record':
      return readRecord(value, shape.members)
    case 'list':
      return readList(value, shape.element!)
  }
}

// Counted loops: phones run them twice as fast as `for of`, and lists of a thousand records come through here.
function readRecord(value: unknown, members: readonly Member[]): string | undefined {
  if (typeof value !== 'object' || value === null || Array.isArray(value)) return ' should be a record'
  const record = value as Record<string, unknown>
  for (let index = 0; index < members.length; index++) {
    const {key, shape} = members[index]!
    const member = record[key]
    if (member === undefined && shape.nullable) record[key] = null
    else {
      const fault = readValue(member, shape)
      if (fault) return `.${key}${fault}`
    }
  }
  return undefined
}

function readList(value: unknown, element: Shape): string | undefined {
  if (!Array.isArray(value)) return ' should be a list'
  for (let index = 0; index < value.length; index++) {
    const fault = readValue(value[index], element)
    if (fault) return `[${index}]${fault}`
  }
  return undefined
}
