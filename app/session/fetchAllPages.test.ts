import {expect, test, vi} from 'vitest'
import {fetchAllPages, type PageRequest} from '#/session/fetchAllPages'

const ids = (from: number, to: number) => Array.from({length: to - from}, (_, index) => ({id: from + index}))

/** Gives these pages in turn and keeps the offsets it was asked for. */
function pagesOf(total: number, ...pages: {id: number}[][]) {
  const offsets: number[] = []
  const loadPage = async ({offset}: PageRequest) => {
    offsets.push(offset)
    return {items: pages.shift() ?? [], total}
  }
  return {offsets, loadPage}
}

test.each([
  ['one short page', 37, [ids(0, 37)], [0], 37],
  ['full pages up to the total', 200, [ids(0, 100), ids(100, 200)], [0, 100], 200],
  ['a total that is too large', 500, [ids(0, 100)], [0, 100, 200, 300, 400], 100],
])('%s', async (_, total, pages, offsets, count) => {
  const list = pagesOf(total, ...pages)
  expect(await fetchAllPages(list.loadPage)).toEqual(ids(0, count))
  expect(list.offsets).toEqual(offsets)
})

test.each([
  ['is deleted', ids(1, 250), [0, 100, 200, 0, 100, 200]],
  ['moves to the end', [...ids(1, 250), {id: 0}], [0, 100, 200, 0, 100, 200]],
  ['moves to the beginning', [{id: 249}, ...ids(0, 249)], [0, 100, 200, 0, 100, 200]],
  // The new item is missing until the next look; no other is.
  ['is added', ids(-1, 250), [0, 100, 200]],
])('nobody is missing or there twice when one %s between two pages', async (_, after, asked) => {
  const offsets: number[] = []
  const all = await fetchAllPages(async ({offset, limit}: PageRequest) => {
    const list = offsets.length === 0 ? ids(0, 250) : after
    offsets.push(offset)
    return {items: list.slice(offset, offset + limit), total: list.length}
  })
  expect(all).toEqual(after.filter(({id}) => id >= 0))
  expect(offsets).toEqual(asked)
})

test('after the first page the others come beside each other, four at a time, and stand in their order', async () => {
  const waiting = new Map<number, () => void>()
  const all = fetchAllPages(async ({offset, limit}: PageRequest) => {
    if (offset > 0) await new Promise<void>(answer => waiting.set(offset, answer))
    // Somebody adds an item while the first page is on its way.
    return {items: ids(offset, Math.min(offset + limit, 601)), total: offset > 0 ? 601 : 600}
  })
  const answerNext = async (asked: readonly number[], next: number) => {
    await vi.waitFor(() => expect([...waiting.keys()]).toEqual(asked))
    waiting.get(next)!()
    waiting.delete(next)
  }
  await answerNext([100, 200, 300, 400], 300)
  await answerNext([100, 200, 400, 500], 500)
  await answerNext([100, 200, 400], 400)
  await answerNext([100, 200], 100)
  await answerNext([200], 200)
  await answerNext([600], 600)
  expect(await all).toEqual(ids(0, 601))
})

test('once a page has failed, no further ones are asked for', async () => {
  const asked: number[] = []
  const all = fetchAllPages(async ({offset, limit}: PageRequest) => {
    asked.push(offset)
    if (offset === 100) throw new Error('no connection')
    return {items: ids(offset, offset + limit), total: 2000}
  })
  await expect(all).rejects.toThrow('no connection')
  await new Promise(resolve => setTimeout(resolve))
  expect(asked.length).toBeLessThan(10)
})
