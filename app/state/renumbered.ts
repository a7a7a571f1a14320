import {moved} from '#/state/moved'

/** The records with one of them moved to another place, numbered anew; and those whose number has changed. */
export function renumbered<Item extends {readonly order: number}>(
  items: readonly Item[],
  from: number,
  to: number,
): {items: readonly Item[]; changed: readonly Item[]} {
  const inPlace = moved(items, from, to)
  const numbered = inPlace.map((item, index) => ({...item, order: index + 1}))
  return {items: numbered, changed: numbered.filter(({order}, index) => order !== inPlace[index]!.order)}
}
