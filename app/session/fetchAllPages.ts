import type {ListPage} from '#/state/ListPage'
import {sideBySide} from '#/state/sideBySide'

/** Which part of a list to ask for; goes into the operation's input as it is. */
export interface PageRequest {
  readonly limit: number
  readonly offset: number
}

type LoadPage<Item> = (page: PageRequest) => Promise<ListPage<Item>>

const limit = 100

/** Every item of a paged list: `fetchAllPages(page => api.runGraphQLQuery(gradeList, {input: page}))`. */
export async function fetchAllPages<Item>(loadPage: LoadPage<Item>): Promise<Item[]> {
  return (await fetchAllPagesWithTotal(loadPage)).items
}

/** The same with the server's total. */
export async function fetchAllPagesWithTotal<Item>(
  loadPage: LoadPage<Item>,
): Promise<{items: Item[]; total: number}> {
  let list = await fetchOnce(loadPage)
  if (list.mayLackItems) list = await fetchOnce(loadPage)
  return {items: list.items, total: list.total}
}

async function fetchOnce<Item>(loadPage: LoadPage<Item>) {
  const pages: ListPage<Item>[] = []
  let total = 1
  // The first page says how many there are. Where some were added meanwhile, the last page leads on.
  while (pages.length * limit < total) {
    const offsets = Array.from({length: Math.ceil(total / limit)}, (_, index) => index * limit)
    pages.push(...(await sideBySide(offsets.slice(pages.length), offset => loadPage({limit, offset}))))
    const last = pages.at(-1)!
    total = last.items.length < limit ? 0 : last.total
  }
  const all = pages.flatMap(({items}) => items)
  const found = new Map<unknown, Item>()
  for (const item of all) {
    const key = (item as {id?: unknown}).id ?? item
    if (!found.has(key)) found.set(key, item)
  }
  const last = pages.at(-1)!.total
  return {
    items: [...found.values()],
    total: last,
    // An added item moves others to the next page, where they come a second time. Where more came twice than were
    // added, one was deleted or has moved elsewhere, and its neighbor may have been on no page.
    mayLackItems: all.length - found.size > last - pages[0]!.total,
  }
}
