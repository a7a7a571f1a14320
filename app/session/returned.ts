import type {Shelf} from '#/session/unsentShelf'
import {Router} from '#/shell/router/Router'
import {service} from '#/shell/service'
import {equalValues} from '#/state/equalValues'

type Returned = readonly [shelf: Shelf, key: string, content: unknown]

/** What the page that was opened last got back. */
let returned: {readonly page: string; readonly items: readonly Returned[]} = {page: '', items: []}

/** The tabs of a page have the same key, and different addresses. */
const shownPage = () => {
  const {key, location} = service(Router).current ?? {}
  return `${key} ${location}`
}

export function noteReturned(shelf: Shelf, key: string): void {
  const page = shownPage()
  const item = [shelf, key, shelf.get(key)?.content] as const
  returned = {page, items: [...(returned.page === page ? returned.items : []), item]}
}

/**
 * The page that is shown has failed, and is drawn anew. It may have failed on what it got back, which an earlier version
 * of the program may have kept in another form; then it would do so again each time. What was typed on there since is
 * given back once more.
 */
export function forgetReturned(): void {
  if (returned.page !== shownPage()) return
  for (const [shelf, key, content] of returned.items) {
    if (equalValues(shelf.get(key)?.content, content)) shelf.delete(key)
  }
  returned = {page: '', items: []}
}
