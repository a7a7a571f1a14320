import {expect, test} from 'vitest'
import {fetchAllPages, type PageRequest} from '#/session/fetchAllPages'

const ids = (from: number, to: number) => Array.from({length: to - from}, (_, index) => ({id: from + index}))

/** Gives these pages in turn and keeps the offsets it was asked for. */
function pagesOf(total: number, ...pages: {id: number}[][]) {
  const offsets: number[] = []
  const loadPage = async ({offset}: PageRequest) => {
    offsets.push(offset)
    return {items: pages.shift()!, total}
  }
  return {offsets, loadPage}
}

test.each([
  ['one short page', 37, [ids(0, 37)], [0], 37],
  ['full pages up to the total', 200, [ids(0, 100), ids(100, 200)], [0, 100], 200],
  ['a list that has shifted between two pages', 150, [ids(0, 100), ids(99, 149)], [0, 100], 149],
  ['a total that is too large', 500, [ids(0, 100), []], [0, 100], 100],
])('%s', async (_, total, pages, offsets, count) => {
  const list = pagesOf(total, ...pages)
  expect(await fetchAllPages(list.loadPage)).toEqual(ids(0, count))
  expect(list.offsets).toEqual(offsets)
})
