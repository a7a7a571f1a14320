import {makeOrFind, shortPauses} from '#/session/changeOrLook'

interface Entry {
  readonly id: string
}

/** Adds something to a list that is shown. When its answer is lost, it is the one that was not in the list before. */
export function addToShown<Made extends Entry, Item extends Made>(
  shown: readonly Entry[],
  list: () => Promise<readonly Item[]>,
  add: () => Promise<Made>,
  isIt: (item: Item) => boolean = () => true,
): Promise<Made> {
  const known = new Set(shown.map(({id}) => id))
  const find = async () => (await list()).find(item => !known.has(item.id) && isIt(item))
  return makeOrFind(add, find, shortPauses)
}
