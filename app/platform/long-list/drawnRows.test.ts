import {expect, test} from 'vitest'
import {type DrawnRows, nextDrawnRows} from '#/platform/long-list/drawnRows'

// Every tenth row is five times as high as the others.
const heights = Array.from({length: 1000}, (_, index) => (index % 10 === 9 ? 350 : 70))
const sum = (rows: readonly number[]) => rows.reduce((total, height) => total + height, 0)
const window = 800

/** Draws, frame by frame, the rows that belong to one place of the page; counts those that each frame adds. */
function settle(start: DrawnRows, top: number) {
  let rows = start
  let most = 0
  for (let frame = 0; frame < 200; frame++) {
    const drawn = heights.slice(rows.first, rows.end)
    const start = top - rows.above
    const sight = {top: start, bottom: start + window, height: sum(drawn), measure: () => drawn}
    const next = nextDrawnRows(rows, sight, heights.length)
    if (next === rows) return {rows, most}
    const kept = Math.max(0, Math.min(next.end, rows.end) - Math.max(next.first, rows.first))
    most = Math.max(most, next.end - next.first - kept)
    rows = next
  }
  throw new Error('It never comes to rest')
}

test('wherever the page is scrolled to, rows fill the window, a few at a time, and far ones are dropped', () => {
  let rows: DrawnRows = {first: 0, end: 12, above: 0, average: 70, typical: 70}
  for (const top of [0, 500, 3000, 60_000, 59_000, 30_000, 200, 0]) {
    const settled = settle(rows, top)
    rows = settled.rows
    const below = rows.above + sum(heights.slice(rows.first, rows.end))
    expect(rows.above, `above, at ${top}`).toBeLessThanOrEqual(top)
    expect(below, `below, at ${top}`).toBeGreaterThanOrEqual(top + window)
    expect(rows.end - rows.first).toBeLessThan(70)
    expect(settled.most).toBeLessThanOrEqual(4)
  }
  expect(rows).toMatchObject({first: 0, above: 0})
})
