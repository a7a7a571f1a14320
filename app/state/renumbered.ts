import {moved} from '#/state/moved'

interface Numbered {
  readonly id: string
  readonly order: number
}

/** The new numbers of ordered records when one of them moves to another place. */
export function renumbered<Item extends Numbered>(
  items: readonly Item[],
  from: number,
  to: number,
  first = 1,
) {
  const inPlace = moved(items, from, to)
  const numbers = new Map(inPlace.map(({id}, index) => [id, first + index]))
  return {
    /** The records whose number changes, with the new one. */
    changed: inPlace
      .map(({id, order}) => ({id, order: numbers.get(id)!, before: order}))
      .filter(({order, before}) => order !== before)
      .map(({id, order}) => ({id, order})),
    /** Numbers and sorts a list that holds these records, and perhaps others. */
    renumber: (list: readonly Item[]): readonly Item[] =>
      list
        .map(item => ({...item, order: numbers.get(item.id) ?? item.order}))
        .sort((one, other) => one.order - other.order),
  }
}
