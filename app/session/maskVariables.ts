import type {JsonObject} from '#/api/Operation'
import type {Shape} from '#/api/shapeOf'

const place = /(^|_)(lat|lng|latitude|longitude)$/
/** `custom_id` is typed by people. */
const id = /^(?!custom_).*(^|_)ids?$/

/**
 * What may leave the device with the report of a failed request: which fields it had, and of their values those that
 * tell nothing of anybody. What people have typed, and where they live, is starred out.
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
