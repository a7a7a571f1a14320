import {beforeEach, describe, expect, test, vi} from 'vitest'
import '#/platform/testBrowser'
import {keepAwakeHolders} from '#/platform/keep-awake'
import {BrowserFile} from '#/platform/local-files/index.web'
import {
  AttachmentUploadCubit,
  isBusy,
  isLost,
  keptFiles,
  uploadedFileIds,
} from '#/school/files/AttachmentUploadCubit'
import {type AttachmentUploadService, FileTooLargeException} from '#/school/files/AttachmentUploadService'
import type {DeviceVideoCompressor} from '#/school/files/DeviceVideoCompressor'
import {UnsupportedFileTypeException} from '#/school/files/FileApiClient'

const manner = {
  inGallery: true,
  asDocument: false,
  photoQuality: 'HIGH',
  videoQuality: 'MEDIUM_720P',
} as const
const files = (...names: string[]) => names.map(name => new BrowserFile(new Blob(['content']), name))

interface Upload {
  readonly name: string
  readonly signal: AbortSignal
  readonly onProgress: (sent: number, total: number) => void
  readonly finish: (fileId: string) => void
  readonly fail: (error: unknown) => void
}

let uploads: Upload[]
const upload = (file: {name: string}, options: Pick<Upload, 'signal' | 'onProgress'>) =>
  new Promise<string>((finish, fail) => {
    options.signal.addEventListener('abort', () => fail(new Error('ended')))
    uploads.push({...options, name: file.name, finish, fail})
  })
const service = {
  uploadFile: upload,
  uploadPreparedPhoto: upload,
  uploadPreparedVideo: (video: Upload) => upload(video, video),
} as unknown as AttachmentUploadService

const noCompressor = {
  durationMs: async () => undefined,
  compress: async () => undefined,
} as unknown as DeviceVideoCompressor

/** Lets all work be done that does not wait for the network. */
const settled = () => new Promise(resolve => setTimeout(resolve))

async function answer(act: (upload: Upload) => void) {
  act(uploads.at(-1)!)
  await settled()
}

beforeEach(() => {
  uploads = []
})

const look = ({state}: AttachmentUploadCubit) =>
  state.drafts.map(
    ({name, status, progress}) => `${name} ${status}${progress === undefined ? '' : ` ${progress}`}`,
  )

describe('the queue', () => {
  test('sends one file after another, and one that fails does not hold up the rest', async () => {
    const cubit = new AttachmentUploadCubit(5, service, noCompressor)
    expect(cubit.addFiles(files('a.jpg', 'b.pdf', 'c.mp4', 'd.zip', 'e.heic', 'f.jpg'), manner)).toBe(5)
    expect(keepAwakeHolders.isHeld).toBe(true)
    await answer(({onProgress}) => onProgress(1, 3))
    expect(look(cubit)).toEqual([
      'a.jpg uploading 0.33',
      'b.pdf queued',
      'c.mp4 queued',
      'd.zip queued',
      'e.heic queued',
    ])
    await answer(({fail}) => fail(new Error('the connection was cut')))
    await answer(({fail}) => fail(new FileTooLargeException(30_000_000)))
    await answer(({finish}) => finish('3'))
    await answer(({fail}) => fail(new UnsupportedFileTypeException('application/zip')))
    await answer(({finish}) => finish('5'))
    expect(uploads.map(({name}) => name)).toEqual(['a.jpg', 'b.pdf', 'c.mp4', 'd.zip', 'e.heic'])
    expect(cubit.state.drafts).toMatchObject([
      {status: 'failed', tooLarge: false, unsupportedType: false, inGallery: true},
      {status: 'failed', tooLarge: true, inGallery: false},
      {status: 'done'},
      {status: 'failed', unsupportedType: true},
      {status: 'done'},
    ])
    expect([isBusy(cubit.state), keepAwakeHolders.isHeld]).toEqual([false, false])

    for (const {key} of cubit.state.drafts) cubit.retry(key)
    await answer(({finish}) => finish('1'))
    await answer(({finish}) => finish('2'))
    expect(uploadedFileIds(cubit.state)).toEqual(['1', '2', '3', '5'])
  })

  test('goes on by itself once there is a network again', async () => {
    const cubit = new AttachmentUploadCubit(5, service, noCompressor)
    cubit.addFiles(files('a.jpg'), manner)
    await answer(({fail}) => fail(new Error('no network')))
    expect(look(cubit)).toEqual(['a.jpg failed'])
    dispatchEvent(new Event('online'))
    await answer(({finish}) => finish('1'))
    expect(uploadedFileIds(cubit.state)).toEqual(['1'])
  })

  test('ends the upload of a file that is removed, and goes on with the next', async () => {
    const cubit = new AttachmentUploadCubit(5, service, noCompressor)
    cubit.addFiles(files('a.jpg', 'b.jpg'), manner)
    const [first, second] = cubit.state.drafts
    cubit.setInGallery(second!.key, false)
    cubit.remove(first!.key)
    await settled()
    expect(uploads[0]!.signal.aborted).toBe(true)
    await answer(({finish}) => finish('2'))
    expect(cubit.state.drafts).toMatchObject([{name: 'b.jpg', status: 'done', inGallery: false}])
  })

  test('has each file that was lost in its old place once it is added again', async () => {
    const cubit = new AttachmentUploadCubit(5, service, noCompressor)
    cubit.addFiles(files('image.jpg', 'image.jpg', 'image.jpg', 'plan.pdf'), manner)
    await answer(({finish}) => finish('1'))
    cubit.setInGallery(cubit.state.drafts[1]!.key, false)
    cubit.close()

    const next = new AttachmentUploadCubit(5, service, noCompressor)
    next.seedExisting(JSON.parse(JSON.stringify(keptFiles(cubit.state))))
    const isGone = () => next.state.drafts.map(isLost)
    expect([isGone(), next.room]).toEqual([[false, true, true, true], 4])
    next.addFiles(files('image.jpg', 'other.jpg'), manner)
    expect(isGone()).toEqual([false, false, true, true, false])
    expect(next.state.drafts[1]).toMatchObject({status: 'uploading', inGallery: false})
    next.close()
  })

  test('stops with its message', async () => {
    const cubit = new AttachmentUploadCubit(5, service, noCompressor)
    cubit.addFiles(files('a.jpg', 'b.jpg'), manner)
    const before = cubit.state
    cubit.close()
    await settled()
    expect(uploads).toHaveLength(1)
    expect(uploads[0]!.signal.aborted).toBe(true)
    expect(cubit.state).toBe(before)
    expect(keepAwakeHolders.isHeld).toBe(false)
  })
})

test('a video shows its two compressions and its upload as one progress', async () => {
  const steps: {done: () => void; onProgress: (share: number) => void; signal: AbortSignal}[] = []
  const compress = vi.fn(
    (video, _quality, how) =>
      new Promise(resolve => {
        how.signal.addEventListener('abort', () => resolve(undefined))
        steps.push({...how, done: () => resolve(video)})
      }),
  )
  const compressor = {durationMs: async () => 60_000, compress} as unknown as DeviceVideoCompressor
  const cubit = new AttachmentUploadCubit(5, service, compressor)
  const shown = () => look(cubit)[0]
  cubit.addFiles(files('match.mov'), manner)
  await settled()
  steps[0]!.onProgress(0.5)
  expect(shown()).toBe('match.mov compressing 0.07')
  steps[0]!.done()
  await settled()
  expect(shown()).toBe('match.mov uploading 0.15')
  steps[1]!.onProgress(1)
  await answer(({onProgress}) => onProgress(1, 2))
  expect(shown()).toBe('match.mov uploading 0.65')
  await answer(({onProgress}) => onProgress(0, 2))
  expect(shown()).toBe('match.mov uploading 0.65')

  cubit.remove(cubit.state.drafts[0]!.key)
  await settled()
  expect(steps[1]!.signal.aborted).toBe(true)
})

test('what nobody looks at any more stops, lets the screen go dark, and goes on later', async () => {
  const cubit = new AttachmentUploadCubit(5, service, noCompressor)
  cubit.addFiles(files('a.pdf', 'b.pdf'), manner)
  await answer(({finish}) => finish('file-a'))
  cubit.pause()
  await settled()
  expect(uploads.at(-1)!.signal.aborted).toBe(true)
  expect(keepAwakeHolders.isHeld).toBe(false)
  expect(look(cubit)).toEqual(['a.pdf done', 'b.pdf queued'])

  cubit.resume()
  await answer(({finish}) => finish('file-b'))
  expect(uploadedFileIds(cubit.state)).toEqual(['file-a', 'file-b'])
  expect(uploads).toHaveLength(3)
})
