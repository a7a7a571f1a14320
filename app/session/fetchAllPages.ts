import type {ListPage} from '#/state/ListPage'

/** Which part of a list to ask for; goes into the operation's input as it is. */
export interface PageRequest {
  readonly limit: number
  readonly offset: number
}

const idOf = (item: unknown): unknown => (item as {id?: unknown}).id

/**
 * Every item of a paged list: `fetchAllPages(page => api.runGraphQLQuery(gradeList, {input: page}))`.
 * Items are told apart by their id unless `keyOf` names something else.
 */
export async function fetchAllPages<Item>(
  loadPage: (page: PageRequest) => Promise<ListPage<Item>>,
  keyOf?: (item: Item) => unknown,
): Promise<Item[]> {
  return (await fetchAllPagesWithTotal(loadPage, keyOf)).items
}

/** The same with the server's total, and with larger or smaller pages. */
export async function fetchAllPagesWithTotal<Item>(
  loadPage: (page: PageRequest) => Promise<ListPage<Item>>,
  keyOf: (item: Item) => unknown = idOf,
  limit = 100,
): Promise<{items: Item[]; total: number}> {
  // The list may shift between two pages; an item that comes again keeps its first place.
  const found = new Map<unknown, Item>()
  for (let offset = 0; ; ) {
    const {items, total} = await loadPage({limit, offset})
    for (const item of items) {
      const key = keyOf(item) ?? item
      if (!found.has(key)) found.set(key, item)
    }
    offset += items.length
    if (items.length < limit || offset >= total) return {items: [...found.values()], total}
  }
}
