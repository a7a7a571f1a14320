/** The items with one of them at another place, counted among the others. */
export function moved<Item>(items: readonly Item[], from: number, to: number): readonly Item[] {
  const result = [...items]
  result.splice(to, 0, ...result.splice(from, 1))
  return result
}
