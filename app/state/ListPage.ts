/** The first part of a list that is fetched piece by piece, and how long the whole list is. */
export interface ListPage<Item> {
  readonly items: readonly Item[]
  readonly total: number
}

export const noPages: ListPage<never> = {items: [], total: 0}
