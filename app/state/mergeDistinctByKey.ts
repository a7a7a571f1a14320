/** A list with the next page's items added; what it has already is not added again. */
export function mergeDistinctByKey<Item>(
  existing: readonly Item[],
  incoming: readonly Item[],
  keyOf: (item: Item) => unknown,
): Item[] {
  const keys = new Set(existing.map(keyOf))
  const added = incoming.filter(item => {
    const key = keyOf(item)
    return !keys.has(key) && keys.add(key)
  })
  return [...existing, ...added]
}
