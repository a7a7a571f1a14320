import {moved} from '#/state/moved'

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
  const inPlace = moved(items, from, to)
  const numbered = inPlace.map((item, index) => ({...item, order: index + first}))
  return {items: numbered, changed: numbered.filter(({order}, index) => order !== inPlace[index]!.order)}
}
