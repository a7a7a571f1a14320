/**
 * Runs an action for each item, a few at a time: on a bad network most of the time goes by waiting. Answers in their
 * order. After a failure no further one is begun.
 */
export async function sideBySide<Item, Result>(
  items: readonly Item[],
  action: (item: Item) => Promise<Result>,
  atOnce = 4,
): Promise<Result[]> {
  const results: Result[] = []
  // All take from one generator. Unlike an array's own iterator it ends for all when the loop of one breaks off.
  const waiting = (function* () {
    yield* items.entries()
  })()
  const work = async () => {
    for (const [index, item] of waiting) results[index] = await action(item)
  }
  await Promise.all(Array.from({length: atOnce}, work))
  return results
}
