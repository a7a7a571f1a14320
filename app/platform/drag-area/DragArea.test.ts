import {beforeEach, expect, test, vi} from 'vitest'
import {DragArea} from '#/platform/drag-area/DragArea'

let frames: (() => void)[] = []
const drawFrames = (count: number) => {
  for (let frame = 0; frame < count; frame++) for (const draw of frames.splice(0)) draw()
}
beforeEach(() => {
  frames = []
  vi.stubGlobal('requestAnimationFrame', (draw: () => void) => frames.push(draw))
  vi.stubGlobal('cancelAnimationFrame', () => {})
})

test('a list scrolls while a finger is at its edge, as far as it goes', () => {
  let offset = 0
  // The list can be seen from 100 to 600, and is 900 high.
  const view = {measureInWindow: (tell: (...frame: number[]) => void) => tell(0, 100, 400, 500)}
  const scrollTo = (place: number) => {
    offset = place
  }
  const area = new DragArea(() => ({view, scrollTo}))
  area.listeners.onContentSizeChange(400, 900)
  area.listeners.onScroll({nativeEvent: {contentOffset: {x: 0, y: 100}}} as never)

  let distance = 0
  const drag = area.follow(scrolled => {
    distance = scrolled
  })
  drag.moveTo(350)
  drawFrames(10)
  expect(distance, 'in the middle').toBe(0)
  drag.moveTo(590)
  drawFrames(5)
  expect(offset).toBeGreaterThan(110)
  expect(distance).toBe(offset - 100)
  drawFrames(500)
  expect(offset, 'at its end').toBe(400)
  drag.moveTo(110)
  drawFrames(500)
  expect([offset, distance], 'at its beginning').toEqual([0, -100])
  drag.end()
  drag.moveTo(590)
  drawFrames(5)
  expect(offset, 'once it was let go').toBe(0)
})
