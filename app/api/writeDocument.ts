import type {Fragment, Kind, Operation} from '#/api/Operation'
import {isFragment, isList} from '#/api/shapeOf'

/** The operation as GraphQL text, followed by the fragments that it uses. */
export function writeDocument(operation: Operation<unknown, never>): string {
  const fragments = new Map<string, Fragment>()

  const writeSelection = (kind: Kind): string => {
    const fields = isList(kind) ? kind[0] : kind
    if (typeof fields === 'string') return ''
    const selections = Object.entries(fields).map(([key, value]) => {
      if (!isFragment(key, value)) return key + writeSelection(value)
      fragments.set(key, value)
      return key
    })
    return ` {${selections.join(' ')}}`
  }
  const inBrackets = (text: string) => (text ? `(${text})` : '')

  const {kind, name, signature, root, reply} = operation
  const field = root + inBrackets(operation.arguments) + writeSelection(reply)
  let text = `${kind} ${name}${inBrackets(signature)} {${field} __typename}`
  // Writing one fragment may add others, which the loop then reaches too.
  for (const [spread, {on, fields}] of fragments) {
    text += `\nfragment ${spread.slice(3)} on ${on}${writeSelection(fields)}`
  }
  return text
}
