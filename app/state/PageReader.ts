import type {ListPage} from '#/state/ListPage'
import {mergeDistinctByKey} from '#/state/mergeDistinctByKey'

export type Pages = ListPage<{readonly id: string}>

/** Gives rows from an offset on. `limit` says how many are wanted; a list may give fewer or more. */
export type FetchPage<Page> = (offset: number, limit?: number) => Promise<Page>

/** When a long list is read again, its rows come in pages of at most so many. */
const largestPage = 100
/** The page that comes first begins so many rows before the one that its user looks at. */
const rowsBefore = 10

/** Reads a list page by page, and again as much of it as is shown. The rows themselves stay with the holder. */
export class PageReader {
  /** Which row its user looks at. */
  place = 0
  /** How many rows a page has unless told otherwise; known once the first one is here. */
  #pageSize = Number.POSITIVE_INFINITY
  /** How long the list was by the last answer; the holder may have taken rows away since. */
  #total = 0

  constructor(
    private readonly request: FetchPage<Pages>,
    private readonly shown: () => Pages,
  ) {}

  private async fetch(offset: number, limit?: number): Promise<Pages> {
    const page = await this.request(offset, limit)
    this.#total = page.total
    return page
  }

  /** How many rows to read again: none before the first page, since those on the screen are of another search. */
  get #wanted(): number {
    return this.#pageSize < Number.POSITIVE_INFINITY ? this.shown().items.length : 0
  }

  /** Whether it takes several requests to read it again. */
  get isLong(): boolean {
    return this.#wanted > largestPage
  }

  /** The first page, later all that is shown: one request after another, unless `mayGoOn` says that it has to end. */
  async read(mayGoOn = () => true): Promise<Pages> {
    const limit = this.#wanted > this.#pageSize ? Math.min(this.#wanted, largestPage) : undefined
    const first = await this.fetch(0, limit)
    let list = first
    while (list.items.length < Math.min(this.#wanted, list.total)) {
      if (!mayGoOn()) return this.shown()
      list = joined(list, await this.fetch(Math.max(0, list.items.length - rowsBefore), largestPage))
    }
    if (!limit) this.#pageSize = first.items.length
    return list
  }

  /** All that is shown, of which only the rows that the user looks at have been read again. */
  async readInView(): Promise<Pages> {
    const offset = Math.max(0, this.place - rowsBefore)
    const page = await this.fetch(offset, largestPage)
    // A row that has moved into this page from elsewhere must not stand there twice.
    const ids = new Set(page.items.map(({id}) => id))
    const others = (from: number, to?: number) =>
      this.shown()
        .items.slice(from, to)
        .filter(({id}) => !ids.has(id))
    const items = [...others(0, offset), ...page.items, ...others(offset + page.items.length)]
    return {items, total: Math.max(page.total, items.length)}
  }

  /**
   * All that is shown and the next page, or several where a filter will hide most of their rows. Several are asked for
   * at once, since each takes its time on a slow network.
   */
  async readMore(isSifted: boolean): Promise<Pages> {
    const {items, total} = this.shown()
    const size = this.#pageSize
    const before = this.#total
    const offsets = (isSifted ? [0, size, 2 * size, 3 * size] : [0]).map(further => items.length + further)
    const next = await Promise.all(offsets.filter(offset => offset < total).map(offset => this.fetch(offset)))
    // Rows that are gone by now have let as many others move up, to where nobody would ask for them again.
    const gone = before - Math.min(before, ...next.map(page => page.total))
    const movedUp =
      gone > 0 ? [await this.fetch(Math.max(0, items.length - gone - rowsBefore), gone + rowsBefore)] : []
    return [...movedUp, ...next].reduce(joined, this.shown())
  }
}

function joined(present: Pages, next: Pages): Pages {
  const items = mergeDistinctByKey(present.items, next.items, item => item.id)
  // A page that brings nothing new is the last one, whatever the total says.
  return {items, total: items.length > present.items.length ? next.total : items.length}
}
