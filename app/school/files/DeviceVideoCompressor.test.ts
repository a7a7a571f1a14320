import {expect, test} from 'vitest'
import '#/platform/testBrowser'
import {BrowserFile} from '#/platform/local-files/index.web'
import type {VideoCompression} from '#/platform/video-compression/VideoCompression'
import {DeviceVideoCompressor, estimatedVideoBitrate} from '#/school/files/DeviceVideoCompressor'

test.each([
  [30_000_000, 60_000, 3_500_000, 3_500_000],
  [30_000_000, 60_000, 600_000, 600_000],
  [500_000, 10_000, 600_000, 273_600],
  [10_000, 10_000, 600_000, 64_000],
])('%i bytes in %i ms, at most %i bits a second: %i', (bytes, duration, most, rate) => {
  expect(estimatedVideoBitrate(bytes, duration, most)).toBe(rate)
})

const video = (size: number, name: string) => new BrowserFile(new Blob([new Uint8Array(size)]), name)
const manner = () => ({onProgress: () => {}, signal: new AbortController().signal})

test.each([
  [500, 20_000, 19_100, true],
  [500, 20_000, 18_900, false],
  [500, 600_000, 581_000, false],
  [500, 600_000, 583_000, true],
  [1000, 20_000, 20_000, false],
  [0, 20_000, 20_000, false],
])('%i of 1000 bytes, %i ms that became %i: worth sending is %s', async (size, before, after, isWorthIt) => {
  const output = video(size, 'output')
  const compressor = new DeviceVideoCompressor({
    compress: async () => output,
    durationOf: async file => (file === output ? after : before),
  })
  const result = await compressor.compress(video(1000, 'source'), 'LOW_480P', manner())
  expect(result).toBe(isWorthIt ? output : undefined)
})

test('videos take turns, and one that is no longer wanted does not end the others', async () => {
  const started: string[] = []
  const device: VideoCompression = {
    durationOf: async () => undefined,
    compress: (source, {signal}) =>
      new Promise((resolve, reject) => {
        started.push(source.name)
        signal.addEventListener('abort', () => reject(new Error('ended')))
        if (source.name !== 'first') resolve(video(1, 'output'))
      }),
  }
  const compressor = new DeviceVideoCompressor(device)
  const [first, second, third] = [new AbortController(), new AbortController(), new AbortController()]
  const results = [first, second, third].map(({signal}, index) =>
    compressor.compress(video(10, ['first', 'second', 'third'][index]!), 'LOW_480P', {
      onProgress() {},
      signal,
    }),
  )
  second.abort()
  await new Promise(resolve => setTimeout(resolve))
  first.abort()
  expect((await Promise.all(results)).map(output => output?.name)).toEqual([undefined, undefined, 'output'])
  expect(started).toEqual(['first', 'third'])
})
