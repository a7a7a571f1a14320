/** The items in the order of these keys; others come last. */
export function inOrder<Item>(
  items: readonly Item[],
  keys: readonly string[],
  keyOf: (item: Item) => string,
): readonly Item[] {
  const places = new Map(keys.map((key, index) => [key, index]))
  const placeOf = (item: Item) => places.get(keyOf(item)) ?? keys.length
  return [...items].sort((one, other) => placeOf(one) - placeOf(other))
}
