import {expect, test, vi} from 'vitest'
import {CodePushUpdateService} from '#/shell/CodePushUpdateService'

vi.spyOn(console, 'info').mockReturnValue()
vi.spyOn(console, 'warn').mockReturnValue()

test.each([
  ['this build has no update service', {isAvailable: false}, false, 0],
  ['the code is the newest', {hasNews: async () => false}, false, 0],
  ['new code waits', {}, true, 1],
  ['the service cannot be reached', {hasNews: () => Promise.reject(new Error('offline'))}, false, 0],
  ['the new code cannot be fetched', {fetch: () => Promise.reject(new Error('cut off'))}, false, 0],
])('when %s', async (_, service, isReady, fetched) => {
  const fetch = vi.fn(async () => {})
  const updates = {isAvailable: true, hasNews: async () => true, fetch, ...service}
  expect(await new CodePushUpdateService(updates).checkAndStage()).toBe(isReady)
  expect(fetch).toHaveBeenCalledTimes(fetched)
})
