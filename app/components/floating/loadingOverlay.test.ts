import {afterEach, beforeEach, expect, test, vi} from 'vitest'
import {LoadingOverlayCubit} from '#/components/floating/LoadingOverlayCubit'
import {showLoadingOverlay} from '#/components/floating/loadingOverlay'
import {crashReports} from '#/platform/crash-reports'
import {service} from '#/shell/service'

const waits = () => service(LoadingOverlayCubit).state.waits

beforeEach(() => vi.useFakeTimers())
afterEach(() => vi.useRealTimers())

test('the screen is covered until the last one who waits is done', () => {
  const [endFirst, endSecond] = [showLoadingOverlay(), showLoadingOverlay()]
  endFirst()
  endFirst()
  expect(waits()).toHaveLength(1)
  endSecond()
  expect(waits()).toHaveLength(0)
})

test('a cover that is forgotten goes by itself and is reported', () => {
  const report = vi.spyOn(crashReports, 'reportMessage')
  showLoadingOverlay()()
  showLoadingOverlay()
  vi.advanceTimersByTime(60_000)
  expect(waits()).toHaveLength(0)
  expect(report).toHaveBeenCalledOnce()
})
