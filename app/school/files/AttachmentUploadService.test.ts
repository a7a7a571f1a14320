import {afterEach, beforeEach, describe, expect, test, vi} from 'vitest'
import '#/platform/testBrowser'
import {compressImage} from '#/platform/image-compression'
import {BrowserFile} from '#/platform/local-files/index.web'
import {sendFile} from '#/platform/upload'
import {AttachmentUploadService, FileTooLargeException} from '#/school/files/AttachmentUploadService'
import type {FileApiClient, UploadAnnouncement} from '#/school/files/FileApiClient'
import {AppException} from '#/session/AppException'

vi.mock('#/platform/image-compression')
vi.mock('#/platform/upload')

const KB = 1024
const MB = 1024 * KB

const file = (name: string, size: number) => new BrowserFile(new Blob([new Uint8Array(size)]), name)

/** The device's compressor, which makes files of these sizes. */
const compressTo = (sizeOf: (change: Parameters<typeof compressImage>[1]) => number) =>
  vi.mocked(compressImage).mockImplementation(async (image, change) => file(image.name, sizeOf(change)))

let announced: UploadAnnouncement | undefined
let sent: string[] = []

const confirmUpload = vi.fn(async () => {})
const service = new AttachmentUploadService({
  async requestUploadUrl(announcement: UploadAnnouncement) {
    announced = announcement
    return {file_id: '7', upload_url: 'standard', ...(announcement.high && {high_upload_url: 'high'})}
  },
  confirmUpload,
} as unknown as FileApiClient)

beforeEach(() => {
  announced = undefined
  sent = []
  vi.mocked(sendFile).mockImplementation(async ({address, file: {size}, mimeType}) => {
    sent.push(`${address}: ${mimeType}, ${Math.round(size / KB)} KB`)
    return {status: 200, body: ''}
  })
})

describe('a photo for everybody', () => {
  const send = (name: string, size: number, photoQuality: 'HIGH' | 'ORIGINAL' = 'HIGH') =>
    service.uploadPreparedPhoto(file(name, size), {photoQuality})

  test('goes as a standard and a high copy', async () => {
    compressTo(({shorterSide}) => (shorterSide === 3072 ? 2 * MB : 300 * KB))
    expect(await send('Trip.HEIC', 5 * MB)).toBe('7')
    expect(sent).toEqual(['standard: image/jpeg, 300 KB', 'high: image/jpeg, 2048 KB'])
    expect(announced).toMatchObject({
      filename: 'Trip.jpg',
      copies: 'PREPARED',
      high: {mime_type: 'image/jpeg', size_bytes: 2 * MB},
    })
    expect(confirmUpload).toHaveBeenCalledWith('7', {})
  })

  test('goes once when a high copy would hardly show more', async () => {
    compressTo(({shorterSide}) => (shorterSide === 3072 ? 360 * KB : 300 * KB))
    await send('trip.jpg', 400 * KB)
    expect(sent).toEqual(['standard: image/jpeg, 300 KB'])
  })

  test('that the device cannot read goes as it is', async () => {
    vi.mocked(compressImage).mockRejectedValue(new Error('no picture'))
    await send('renamed.jpg', 3 * MB)
    expect(sent).toEqual(['standard: image/jpeg, 3072 KB'])
    await expect(send('renamed.jpg', 21 * MB)).rejects.toThrow(FileTooLargeException)
  })
})

describe('a file', () => {
  test.each([
    // A PNG that stays too large becomes a JPEG, and says so.
    ['logo.png', 3 * MB, 'logo.jpg', 'image/jpeg'],
    ['wave.gif', 3 * MB, 'wave.jpg', 'image/jpeg'],
    ['logo.webp', 3 * MB, 'logo.webp', 'image/webp'],
    ['logo.png', 1 * MB, 'logo.png', 'image/png'],
  ])('%s of %i bytes arrives as %s', async (name, size, filename, mimeType) => {
    compressTo(({type}) => (type === 'image/png' ? 4 * MB : 1 * MB))
    await service.uploadFile(file(name, size))
    expect(announced).toMatchObject({filename, mime_type: mimeType, size_bytes: 1 * MB})
  })

  test('over its limit is refused before anything is asked', async () => {
    await expect(service.uploadFile(file('marks.pdf', 3 * MB))).rejects.toMatchObject({sizeBytes: 3 * MB})
    expect(announced).toBeUndefined()
    await service.uploadFile(file('marks.pdf', 3 * MB), {limit: 20 * MB})
    expect(sent).toEqual(['standard: application/pdf, 3072 KB'])
  })
})

test('a high video copy that is not worth it stays here', async () => {
  const sizes = [10 * MB, 12 * MB]
  const [standard, high] = sizes.map(size => file('video.mp4', size))
  await service.uploadPreparedVideo({
    name: 'Match.MOV',
    durationMs: 60_000,
    standard: standard!,
    high: Promise.resolve(high),
    estimatedHighSize: 30 * MB,
    pickedSize: 200 * MB,
  })
  expect(sent).toEqual(['standard: video/mp4, 10240 KB'])
  expect(announced).toMatchObject({filename: 'Match.mp4', high: {size_bytes: 100 * MB}, duration_ms: 60_000})
  expect(confirmUpload).toHaveBeenLastCalledWith('7', {skipHigh: true})
})

describe('on a poor network', () => {
  beforeEach(() => void vi.useFakeTimers())
  afterEach(() => void vi.useRealTimers())

  const send = async (size = 100) => {
    const outcome = service.uploadFile(file('marks.pdf', size)).catch((error: Error) => error.message)
    await vi.runAllTimersAsync()
    return outcome
  }

  test('sending is tried three times', async () => {
    const away = {status: 503, body: '<Error><Code>SlowDown</Code></Error>'}
    vi.mocked(sendFile).mockResolvedValueOnce(away).mockRejectedValueOnce(new Error('cut'))
    expect(await send()).toBe('7')
    vi.mocked(sendFile).mockResolvedValue(away)
    expect(await send()).toBe('Failed to upload file to storage: 503 (SlowDown)')
  })

  test('what has arrived is not sent again because the network goes just then', async () => {
    sent = []
    confirmUpload.mockRejectedValueOnce(new AppException('no network', {isNetwork: true}))
    expect(await send()).toBe('7')
    expect(sent).toHaveLength(1)
  })

  // After the last sign of life, with pauses of 1 s and 3 s between the attempts.
  test.each([
    ['half a minute, when the device can hold next to nothing back', 100, 30],
    ['minutes, when a slow line may still have megabytes before it', 2_000_000, 530],
  ])('a transfer that stands still is given up after %s', async (_, size, silence) => {
    const started: number[] = []
    vi.mocked(sendFile).mockImplementation(
      ({signal, onProgress}) =>
        new Promise((_, reject) => {
          started.push(Date.now())
          setTimeout(() => onProgress(size), 20_000)
          signal.addEventListener('abort', () => reject(new Error('stood still')))
        }),
    )
    expect(await send(size)).toBe('Check your internet connection')
    const each = 20 + silence
    const seconds = started.map(time => Math.round((time - started[0]!) / 1000))
    expect(seconds).toEqual([0, each + 1, 2 * each + 4])
  })
})
