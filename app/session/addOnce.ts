import {SessionExpiredException} from '#/session/AppException'
import {makeOrFind, shortPauses} from '#/session/changeOrLook'

interface Entry {
  readonly id: string
}

/** The list as it is before something is added; undefined where it cannot be had now. */
export const listBefore = <Item>(
  list: () => Promise<readonly Item[]>,
): Promise<readonly Item[] | undefined> =>
  list().catch(error => {
    // The user has gone to another school, and it would be added there.
    if (error instanceof SessionExpiredException) throw error
    return undefined
  })

/**
 * Adds something to a list, and not twice: where the answer is lost, the list tells whether there is a new one. Answers
 * the second one where there are two all the same: a browser repeats a request when the connection breaks. A list that
 * cannot be had now keeps nobody from adding to it.
 */
export async function addOnce<Item extends Entry>(
  list: () => Promise<readonly Item[]>,
  add: () => Promise<Item>,
  isIt: (item: Item) => boolean,
): Promise<Item | undefined> {
  const before = await listBefore(list)
  if (!before) return void (await add())
  const known = new Set(before.map(({id}) => id))
  const added = async () => (await list()).filter(item => !known.has(item.id) && isIt(item))
  await makeOrFind(add, async () => (await added())[0], shortPauses)
  return (await added().catch(() => []))[1]
}

/** The same for what can be taken away again: the second one is. If that fails, both can be seen. */
export async function addOnly<Item extends Entry>(
  list: () => Promise<readonly Item[]>,
  add: () => Promise<Item>,
  isIt: (item: Item) => boolean,
  remove: (id: string) => Promise<unknown>,
): Promise<void> {
  const repeated = await addOnce(list, add, isIt)
  if (repeated) await remove(repeated.id).catch(() => {})
}
