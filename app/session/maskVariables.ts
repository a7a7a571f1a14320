import type {JsonObject} from '#/api/Operation'
import type {Shape} from '#/api/shapeOf'

const place = /(^|_)(lat|lng|latitude|longitude)$/
/** Ids tell nothing of anybody, but `custom_id` is typed by people. */
const id = /^(?!custom_).*(^|_)ids?$/

/**
 * The variables of a failed request, as its report may hold them: the fields' names, and only such values as tell
 * nothing of anybody. Typed texts and places are starred out.
 */
export function maskVariables(value: unknown, shape: Shape, key = ''): unknown {
  if (value === null || value === undefined) return value
  if (shape.form === 'list') {
    return (value as unknown[]).map(element => maskVariables(element, shape.element!, key))
  }
  if (shape.form === 'record') {
    const fields = value as JsonObject
    const sent = shape.members.filter(({key}) => fields[key] !== undefined)
    return Object.fromEntries(sent.map(({key, shape}) => [key, maskVariables(fields[key], shape, key)]))
  }
  const isTyped = shape.form === 'text' || shape.form === 'json'
  return (isTyped ? id.test(key) : !place.test(key)) ? value : '***'
}
