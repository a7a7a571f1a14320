import {beforeEach, expect, test, vi} from 'vitest'
import {AppException, SessionExpiredException} from '#/session/AppException'
import {addOnce} from '#/session/addOnce'

const lost = () => new AppException('No answer', {isNetwork: true, mayHaveArrived: true})

beforeEach(() => void vi.useFakeTimers())

test.each([
  ['answered', 1, false, undefined],
  ['recorded, and its answer lost', 1, true, undefined],
  ['repeated by the browser', 2, false, {id: 'new 2'}],
  ['never recorded', 0, true, 'failed'],
])('something new that is %s', async (_, times, isLost, outcome) => {
  const items = [{id: 'old'}]
  const add = async () => {
    for (let time = 1; time <= times; time++) items.push({id: `new ${time}`})
    if (isLost) throw lost()
    return items[1]!
  }
  const added = addOnce(
    async () => [...items],
    add,
    () => true,
  ).catch(() => 'failed')
  await vi.runAllTimersAsync()
  expect(await added).toEqual(outcome)
})

test.each([
  ['cannot be had now keeps nobody from adding to it', lost(), 1],
  ['belongs to a school that the user has left gets nothing', new SessionExpiredException('Left'), 0],
])('a list that %s', async (_, failure, times) => {
  const add = vi.fn(async () => ({id: 'new'}))
  await addOnce(
    () => Promise.reject(failure),
    add,
    () => true,
  ).catch(() => {})
  expect(add).toHaveBeenCalledTimes(times)
})
