/** Whether two plain values (records, lists, sets and what they hold) say the same. */
export function equalValues(a: unknown, b: unknown): boolean {
  if (a === b) return true
  if (typeof a !== 'object' || typeof b !== 'object' || a === null || b === null) return false
  if (Object.getPrototypeOf(a) !== Object.getPrototypeOf(b)) return false
  if (Array.isArray(a)) {
    const other = b as unknown[]
    return a.length === other.length && a.every((item, index) => equalValues(item, other[index]))
  }
  if (a instanceof Set) {
    const other = b as Set<unknown>
    return a.size === other.size && [...a].every(item => other.has(item))
  }
  if (a instanceof Map) {
    const other = b as Map<unknown, unknown>
    return (
      a.size === other.size &&
      [...a].every(([key, item]) => other.has(key) && equalValues(item, other.get(key)))
    )
  }
  if (a instanceof Date) return a.getTime() === (b as Date).getTime()
  const keys = Object.keys(a)
  return (
    keys.length === Object.keys(b).length &&
    keys.every(key => key in b && equalValues(a[key as keyof typeof a], b[key as keyof typeof b]))
  )
}
