import {listBefore} from '#/session/addOnce'
import {makeOrFind, shortPauses} from '#/session/changeOrLook'

interface Entry {
  readonly id: string
}

/**
 * Adds something to a list that is shown. When its answer is lost, it is the one that was not in the list before.
 * Where the list has not arrived yet (`shown` is undefined), it is asked for first: else an older one would pass for it.
 */
export async function addToShown<Made extends Entry, Item extends Made>(
  shown: readonly Entry[] | undefined,
  list: () => Promise<readonly Item[]>,
  add: () => Promise<Made>,
  isIt: (item: Item) => boolean = () => true,
): Promise<Made> {
  const before = shown ?? (await listBefore(list))
  if (!before) return add()
  const known = new Set(before.map(({id}) => id))
  const find = async () => (await list()).find(item => !known.has(item.id) && isIt(item))
  return makeOrFind(add, find, shortPauses)
}
