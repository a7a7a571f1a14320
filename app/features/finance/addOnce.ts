import {makeOrFind} from '#/session/changeOrLook'

interface Entry {
  readonly id: string
}

/** In seconds after an answer was lost. */
const looks = [0, 2]

/** Adds something to a list, and not twice: where the answer is lost, the list tells whether there is a new one. */
export async function addOnce<Item extends Entry>(
  list: () => Promise<readonly Item[]>,
  add: () => Promise<Item>,
  isIt: (item: Item) => boolean,
): Promise<Item> {
  const known = new Set((await list()).map(({id}) => id))
  return makeOrFind(add, async () => (await list()).find(item => !known.has(item.id) && isIt(item)), looks)
}
