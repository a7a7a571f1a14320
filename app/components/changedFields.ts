/**
 * Of a form's fields, those that differ from the record it was opened with: a form sends nothing else, so that two
 * people can edit one record. Undefined when there is nothing to send. Texts go without outer spaces; an empty
 * text or list is as good as none.
 */
export function changedFields<Fields extends object>(
  opened: {readonly [Name in keyof Fields]: unknown},
  fields: Fields,
): Partial<Fields> | undefined {
  const names = Object.keys(fields) as (keyof Fields)[]
  const changed = names.filter(name => comparable(fields[name]) !== comparable(opened[name]))
  if (changed.length === 0) return undefined
  return Object.fromEntries(changed.map(name => [name, trimmed(fields[name])])) as Partial<Fields>
}

const trimmed = (value: unknown) => (typeof value === 'string' ? value.trim() : value)

const comparable = (value: unknown) => JSON.stringify(trimmed(value ?? '')).replace(/^\[]$/, '""')
