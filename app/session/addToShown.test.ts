import {beforeEach, expect, test, vi} from 'vitest'
import {AppException} from '#/session/AppException'
import {addToShown} from '#/session/addToShown'

const refused = new AppException('It is there already')
const lost = new AppException('No answer', {isNetwork: true, mayHaveArrived: true})

beforeEach(() => void vi.useFakeTimers())

test.each([
  ['refused', 'shown', refused, false, refused],
  ['refused', 'on its way', refused, false, refused],
  ['recorded, and its answer lost', 'shown', lost, true, {id: 'new'}],
  ['recorded, and its answer lost', 'on its way', lost, true, {id: 'new'}],
])('something new that is %s, while its list is %s', async (_, shown, failure, isRecorded, outcome) => {
  const items = [{id: 'old'}]
  const add = async (): Promise<{id: string}> => {
    if (isRecorded) items.push({id: 'new'})
    throw failure
  }
  const added = addToShown(shown === 'shown' ? [...items] : undefined, async () => [...items], add)
  const settled = added.catch(error => error)
  await vi.runAllTimersAsync()
  expect(await settled).toEqual(outcome)
})
