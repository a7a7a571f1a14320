import {afterEach, beforeEach, expect, test, vi} from 'vitest'
import {UndoCountdown} from '#/features/bus-trip/UndoCountdown'
import {lifecycle} from '#/platform/lifecycle'

const run = vi.fn()
let leave: () => void
let countdown: UndoCountdown

beforeEach(() => {
  vi.useFakeTimers()
  run.mockClear()
  vi.spyOn(lifecycle, 'listen').mockImplementation(listener => {
    leave = () => listener(false)
    return () => {}
  })
  countdown = new UndoCountdown()
  countdown.start('board', run)
})
afterEach(() => {
  countdown.close()
  vi.useRealTimers()
})

test('a tap can be taken back for three seconds', () => {
  vi.advanceTimersByTime(2999)
  expect(run).not.toHaveBeenCalled()
  countdown.undo()
  vi.advanceTimersByTime(5000)
  expect(run).not.toHaveBeenCalled()
  countdown.start('board', run)
  vi.advanceTimersByTime(3000)
  expect(run).toHaveBeenCalledOnce()
})

test.each([
  ['the row goes', () => countdown.close()],
  ['the phone is locked', () => leave()],
  ['the trip is about to end', () => UndoCountdown.finishAll()],
])('it is done at once, and once, when %s', (_, end) => {
  end()
  vi.advanceTimersByTime(5000)
  expect(run).toHaveBeenCalledOnce()
})
