import {expect, test} from 'vitest'
import {noPages} from '#/state/ListPage'
import {PageReader, type Pages} from '#/state/PageReader'

const rows = (count: number) => Array.from({length: count}, (_, id) => ({id: `${id}`}))

/** A school with 500 rows that gives at most so many of them at a time, and somebody who has read 360. */
async function readMuch(most = 100) {
  const school = {rows: rows(500), requests: 0, onRequest: () => {}}
  const answer = async (offset: number, limit = 20) => {
    const items = school.rows.slice(offset, offset + Math.min(limit, most))
    const total = school.rows.length
    school.requests++
    school.onRequest()
    return {items, total}
  }
  let shown: Pages = noPages
  const reader = new PageReader(answer, () => shown)
  const show = async (list: Promise<Pages>) => {
    shown = await list
    return shown.items
  }
  await show(reader.read())
  while (shown.items.length < 360) await show(reader.readMore(false))
  school.requests = 0
  return {school, reader, show}
}

test('a list is read again in few requests, and gets what is new in it', async () => {
  const {school, reader, show} = await readMuch()
  school.rows = [{id: 'new'}, ...rows(500)]
  const all = await show(reader.read())
  expect(all.length).toBeGreaterThanOrEqual(360)
  expect(all).toEqual(school.rows.slice(0, all.length))
  expect(school.requests).toBe(4)
})

test('no row is lost where the school gives fewer at a time than it is asked for', async () => {
  const {school, reader, show} = await readMuch(30)
  school.rows = rows(500).reverse()
  const all = await show(reader.read())
  expect(all.length).toBeGreaterThanOrEqual(360)
  expect(all).toEqual(school.rows.slice(0, all.length))
})

test('a row that is added while the others come is counted, and none comes twice', async () => {
  const {school, reader, show} = await readMuch()
  school.onRequest = () => {
    if (school.requests === 2) school.rows = [{id: 'new'}, ...school.rows]
  }
  const all = await show(reader.read())
  expect(all).toEqual(rows(all.length))
  expect(all.length).toBeGreaterThanOrEqual(360)
  expect(await reader.readMore(false)).toMatchObject({total: 501})
})

test('a row that is gone before the next page comes takes no other with it', async () => {
  const {school, reader, show} = await readMuch()
  school.rows = school.rows.filter(({id}) => id !== '5' && id !== '7')
  // The page that shows the rows knows already that two are gone.
  await show(Promise.resolve({items: rows(360), total: 498}))
  const all = await show(reader.readMore(false))
  expect(all).toEqual(rows(all.length))
  expect(all.length).toBeGreaterThan(360)
})

test('a row that is gone while the list is read again takes no other with it', async () => {
  const {school, reader, show} = await readMuch()
  school.onRequest = () => {
    if (school.requests === 1) school.rows = school.rows.filter(({id}) => id !== '5')
  }
  const all = await show(reader.read())
  expect(all).toEqual(rows(all.length))
  expect(all.length).toBeGreaterThanOrEqual(360)
})
