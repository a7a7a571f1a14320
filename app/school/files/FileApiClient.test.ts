import {afterEach, beforeEach, expect, test, vi} from 'vitest'
import '#/platform/testBrowser'
import {FileApiClient, UnsupportedFileTypeException} from '#/school/files/FileApiClient'
import type {ClientMetadataService} from '#/session/ClientMetadataService'
import type {SecureTokenStore} from '#/session/SecureTokenStore'

const fetch = vi.fn<typeof globalThis.fetch>()
const client = new FileApiClient(
  {read: async () => 'token'} as unknown as SecureTokenStore,
  {buildHeaders: () => ({'x-language': 'ar'})} as unknown as ClientMetadataService,
)

beforeEach(() => {
  fetch.mockReset()
  vi.stubGlobal('fetch', fetch)
  vi.useFakeTimers()
})
afterEach(() => void vi.useRealTimers())

const answer = (status: number, body: string) => fetch.mockResolvedValueOnce(new Response(body, {status}))

test('a type that the server has refused is not offered again', async () => {
  const file = {filename: 'a.exe', mime_type: 'application/x-exe', size_bytes: 1}
  answer(400, '{"message": "Unsupported file type"}')
  await expect(client.requestUploadUrl(file)).rejects.toThrow(UnsupportedFileTypeException)
  await expect(client.requestUploadUrl(file)).rejects.toThrow(UnsupportedFileTypeException)
  expect(fetch).toHaveBeenCalledTimes(1)
  answer(400, 'no name')
  await expect(client.requestUploadUrl({...file, mime_type: 'text/csv'})).rejects.toThrow(
    'Failed to get upload URL: 400 no name',
  )
})

test('an id stays one part of the address', async () => {
  answer(200, '{"url": "https://storage/1"}')
  await client.fetchDownloadUrl('../users?x=1', {high: true})
  const [address, request] = fetch.mock.lastCall!
  expect(address).toMatch(/\/files\/..%2Fusers%3Fx%3D1\/url\?quality=high$/)
  expect(request?.headers).toMatchObject({Authorization: 'Bearer token', 'x-language': 'ar'})
})

test('half an answer is asked for again', async () => {
  answer(200, '{"url": "https://sto')
  answer(200, '{"url": "https://storage/1"}')
  const address = client.fetchDownloadUrl('1')
  await vi.advanceTimersByTimeAsync(1_000)
  expect(await address).toBe('https://storage/1')
})

test('a request is tried again after a cut connection and a silent server, and ends when it is no longer wanted', async () => {
  fetch.mockRejectedValueOnce(new TypeError('Failed to fetch'))
  fetch.mockReturnValueOnce(new Promise(() => {}))
  answer(200, '{}')
  const confirmed = client.confirmUpload('1', {skipHigh: true})
  await vi.advanceTimersByTimeAsync(1_000 + 30_000 + 3_000)
  await confirmed
  expect(fetch.mock.lastCall![1]?.body).toBe('{"skip_high":true}')

  const abort = new AbortController()
  fetch.mockRejectedValue(new TypeError('Failed to fetch'))
  const unwanted = expect(client.confirmUpload('1', {signal: abort.signal})).rejects.toThrow('ended')
  await vi.advanceTimersByTimeAsync(500)
  abort.abort()
  await vi.advanceTimersByTimeAsync(1_000)
  await unwanted
  expect(fetch).toHaveBeenCalledTimes(4)
})
