/*
 * Tests when a signed address counts as expired, and how the cache fetches, keeps, drops and trims
 * addresses. A fake clock starts at the moment when the sample address was signed, and the tests
 * move it to make addresses good or expired. One mocked function stands for the file API, so that
 * requests can be counted and made to fail.
 */
import {afterEach, beforeEach, expect, test, vi} from 'vitest'
import '#/platform/testBrowser'
import {preferences} from '#/platform/preferences'
import type {FileApiClient} from '#/school/files/FileApiClient'
import {FileUrlCache, presignedUrlExpired} from '#/school/files/FileUrlCache'

beforeEach(() => void vi.useFakeTimers({now: Date.UTC(2026, 8, 1, 10, 0, 0)}))
afterEach(() => void vi.useRealTimers())

const signed = 'https://storage/1?X-Amz-Date=20260901T100000Z&X-Amz-Expires=3600&X-Amz-Signature=a'

test('an address ends five minutes early; one that does not say when never ends', () => {
  vi.setSystemTime(Date.UTC(2026, 8, 1, 10, 54, 59))
  expect(presignedUrlExpired(signed)).toBe(false)
  // Signed at 10:00:00 for 3600 seconds, the address ends at 11:00:00; less the margin it is
  // expired from 10:55:00 on.
  vi.setSystemTime(Date.UTC(2026, 8, 1, 10, 55, 0))
  expect(presignedUrlExpired(signed)).toBe(true)
  for (const address of [
    'https://storage/1',
    signed.replace('2026', '26'),
    signed.replace('3600', 'long'),
    '?',
  ]) {
    expect(presignedUrlExpired(address), address).toBe(false)
  }
})

test('addresses are asked for once, kept while they are good, and never without bound', async () => {
  const fetchDownloadUrl = vi.fn(async (id: string) => `${signed}&id=${id}`)
  const cache = new FileUrlCache({fetchDownloadUrl} as unknown as FileApiClient)
  const [first, second] = await Promise.all([cache.inflight('1'), cache.inflight('1')])
  expect(first).toBe(second)
  expect(fetchDownloadUrl).toHaveBeenCalledTimes(1)
  expect(cache.cached('1')).toBe(first)

  cache.invalidate('1', 'an address that has been replaced since')
  expect(cache.cached('1')).toBe(first)
  cache.invalidate('1', first)
  expect(cache.cached('1')).toBeUndefined()

  await cache.inflight('2')
  // The stored address of 2 has now expired, so `cached` hides it, but it still answers when the
  // fetch fails. 3 has no older address to fall back on.
  vi.advanceTimersByTime(3_600_000)
  fetchDownloadUrl.mockRejectedValue(new Error('offline'))
  expect(cache.cached('2')).toBeUndefined()
  await expect(cache.inflight('2')).resolves.toContain('id=2')
  await expect(cache.inflight('3')).rejects.toThrow('offline')
  fetchDownloadUrl.mockImplementation(async id => `${signed}&id=${id}`)
  // Back at the time of signing no address is expired, so the cache has to forget 150 good ones
  // whenever it holds 300.
  vi.setSystemTime(Date.UTC(2026, 8, 1, 10, 0, 0))

  for (let id = 0; id < 1000; id++) await cache.inflight(String(id))
  expect(preferences.keys().length).toBeLessThanOrEqual(300)
  expect(cache.cached('999')).toBeDefined()
})
