/**
 * The records with one of them moved to another place and their `order` counted anew from `first`,
 * and those of them whose order is not what it was.
 */
export function renumbered<Item extends {readonly order: number}>(
  items: readonly Item[],
  from: number,
  to: number,
  first = 1,
): {items: readonly Item[]; changed: readonly Item[]} {
  const moved = [...items]
  moved.splice(to, 0, ...moved.splice(from, 1))
  const numbered = moved.map((item, index) => ({...item, order: index + first}))
  return {items: numbered, changed: numbered.filter(({order}, index) => order !== moved[index]!.order)}
}
