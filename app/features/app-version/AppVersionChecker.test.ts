import {beforeEach, expect, test, vi} from 'vitest'
import {AppVersionChecker} from '#/features/app-version/AppVersionChecker'
import {lifecycle} from '#/platform/lifecycle'
import {GraphQLApiEndpoint} from '#/session/GraphQLApiEndpoint'

const api = new GraphQLApiEndpoint()
const ask = vi.spyOn(api, 'runGraphQLQuery')
const answer = (update_required: boolean, message = 'حدّث التطبيق') =>
  ask.mockResolvedValue({update_required, min_version: '2.0', store_url: null, message})

let comeBack: (isInForeground: boolean) => void
beforeEach(() => {
  vi.useFakeTimers()
  ask.mockReset()
  vi.spyOn(lifecycle, 'listen').mockImplementation(listener => {
    comeBack = listener
    return () => {}
  })
})

async function comeBackAfter(minutes: number) {
  await vi.advanceTimersByTimeAsync(minutes * 60_000)
  comeBack(true)
  await vi.advanceTimersByTimeAsync(0)
}

test('a required update stands until the server lifts it; each return asks for that', async () => {
  const checker = new AppVersionChecker(api)
  const told = vi.fn()
  checker.listen(told)
  answer(true)
  await checker.startAppVersionCheck()
  await comeBackAfter(1)
  expect(checker.state.requiredUpdate).toMatchObject({minVersion: '2.0', storeUrl: null})
  expect(told).toHaveBeenCalledOnce()
  ask.mockRejectedValueOnce(new Error('timed out'))
  await comeBackAfter(1)
  expect(checker.state.requiredUpdate).toBeDefined()
  answer(false)
  await comeBackAfter(1)
  expect(checker.state.requiredUpdate).toBeUndefined()
})

test('a version that may be used is checked again after half an hour', async () => {
  const checker = new AppVersionChecker(api)
  answer(false)
  await checker.startAppVersionCheck()
  await comeBackAfter(10)
  expect(ask).toHaveBeenCalledTimes(1)
  await comeBackAfter(21)
  expect(ask).toHaveBeenCalledTimes(2)
})
