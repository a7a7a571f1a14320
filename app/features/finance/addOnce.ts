import {makeOrFind} from '#/session/changeOrLook'

interface Entry {
  readonly id: string
}

/** In seconds after an answer was lost. */
const looks = [0, 2]

/**
 * Adds something to a list, and not twice: where the answer is lost, the list tells whether there is a new one. A list
 * that cannot be had now keeps nobody from adding to it.
 */
export async function addOnce<Item extends Entry>(
  list: () => Promise<readonly Item[]>,
  add: () => Promise<Item>,
  isIt: (item: Item) => boolean,
): Promise<Item> {
  const before = await list().catch(() => undefined)
  const known = before && new Set(before.map(({id}) => id))
  const find = async () => known && (await list()).find(item => !known.has(item.id) && isIt(item))
  return makeOrFind(add, find, looks)
}
