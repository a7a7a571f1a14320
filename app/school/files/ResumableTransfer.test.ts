/*
 * Drives a real transfer against scripted server answers, a folder in memory and a clock that
 * moves only when told to. A shared helper builds these and records requests and progress, so a
 * test can check which bytes were asked for as well as what ended up in the part file. Most tests
 * run the clock to the end and compare the outcome; those about stopping or waiting move it by
 * hand to catch the transfer midway.
 */
import {afterEach, beforeEach, describe, expect, test, vi} from 'vitest'
import type {ConnectionKind} from '#/platform/connectivity/Connectivity'
import {MemoryFolder} from '#/platform/file-folder/MemoryFolder'
import {
  AttachmentDownloadException,
  DownloadCancelledException,
  DownloadPausedException,
} from '#/school/files/downloadFailures'
import {PartFile} from '#/school/files/PartFile'
import {type DownloadProgress, ResumableTransfer} from '#/school/files/ResumableTransfer'

/**
 * 14 bytes in all, 9 of them in 'The whole'; the ranges and lengths in the answers below rest on
 * these counts.
 */
const whole = 'The whole file'

interface Answer {
  status?: number
  headers?: {readonly [name: string]: string}
  body?: string
  /** How the body ends. */
  ending?: 'end' | 'cut' | 'silence'
}

beforeEach(() => {
  vi.useFakeTimers()
  localStorage.clear()
})
afterEach(() => vi.useRealTimers())

/** A transfer whose part file already holds `have`, with the server's answers to its requests. */
function prepare(answers: readonly Answer[], {have = '', tag = '"1"'} = {}) {
  const folder = new MemoryFolder(have ? {'file-1.part': {text: have}} : {})
  const part = new PartFile(folder, 'file-1')
  // The tag stands for the version the old bytes came from, so it is set only where there are such
  // bytes.
  if (have) part.tag = tag
  const requests: {address: string; range?: string; ifMatch?: string}[] = []
  const progress: DownloadProgress[] = []
  const connection = {
    kind: 'wifi' as ConnectionKind,
    listeners: new Set<(kind: ConnectionKind) => void>(),
    listen(listener: (kind: ConnectionKind) => void) {
      connection.listeners.add(listener)
      return () => connection.listeners.delete(listener)
    },
    change(kind: ConnectionKind) {
      connection.kind = kind
      // Goes over a copy, so a listener that removes itself meanwhile does not disturb the loop.
      for (const listener of [...connection.listeners]) listener(kind)
    },
  }
  // Numbered addresses show in the recorded requests whether an address was used again or a new
  // one was found.
  let addresses = 0
  const fetchAnswer = async (address: string, options: RequestInit) => {
    const headers = options.headers as Record<string, string>
    requests.push({
      address,
      ...(headers.Range && {range: headers.Range}),
      ...(headers['If-Match'] && {ifMatch: headers['If-Match']}),
    })
    // The nth request gets the nth answer. One request too many finds undefined here and rejects,
    // so a test must list an answer for each request it expects.
    const {status = 200, headers: answered = {}, body = '', ending = 'end'} = answers[requests.length - 1]!
    const stream = new ReadableStream({
      start(controller) {
        controller.enqueue(new TextEncoder().encode(body))
        if (ending === 'end') controller.close()
      },
      // An error drops whatever the stream still has queued. It is raised on a pull, which comes
      // once the first chunk has been taken, so the body arrives before the cut.
      pull(controller) {
        if (ending === 'cut') controller.error(new TypeError('network error'))
      },
    })
    return new Response(status === 416 ? null : stream, {status, headers: answered})
  }
  const transfer = new ResumableTransfer(
    {part, findAddress: async () => `address ${++addresses}`, onProgress: step => progress.push(step)},
    connection,
    fetchAnswer as never,
  )
  return {transfer, folder, part, requests, progress, connection}
}

const outcomeOf = async (run: Promise<void>) => {
  // Both handlers are attached before the clock moves, so a failure becomes the result and is
  // never an unhandled rejection.
  const outcome = run.then(
    () => 'done',
    error => error,
  )
  await vi.runAllTimersAsync()
  return outcome
}

/**
 * Its tag differs from the '"1"' that a prepared part carries by default.
 */
const full: Answer = {body: whole, headers: {'content-length': '14', etag: '"2"'}}

test('a transfer that is cut goes on from where it stopped', async () => {
  const {transfer, folder, requests} = prepare([
    {...full, body: 'The whole', ending: 'cut'},
    {status: 206, body: ' file', headers: {'content-range': 'bytes 9-13/14', etag: '"2"'}},
  ])
  expect(await outcomeOf(transfer.run())).toBe('done')
  expect(folder.texts).toEqual({'file-1.part': whole})
  // The second request starts at byte 9 and names the tag learned from the first answer. The
  // address is still good, so it is not looked up again.
  expect(requests).toEqual([
    {address: 'address 1'},
    {address: 'address 1', range: 'bytes=9-', ifMatch: '"2"'},
  ])
})

test.each<[string, Answer, number]>([
  ['sends all of it anyway', full, 1],
  ['sends another part', {status: 206, body: 'x', headers: {'content-range': 'bytes 2-2/14'}}, 2],
  [
    'sends another version',
    {status: 206, body: ' file', headers: {'content-range': 'bytes 9-13/14', etag: '"2"'}},
    2,
  ],
  ['has another version', {status: 412}, 2],
  ['has a shorter file', {status: 416, headers: {'content-range': 'bytes */5'}}, 2],
  ['was interrupted', {...full, body: 'The', headers: {'content-length': '14'}}, 2],
])('no wrong byte is kept when the server %s', async (_, answer, requestCount) => {
  // Only the interrupted case leaves good bytes, the 3 of 'The', so its second answer goes on at
  // byte 3. The other cases that ask twice have emptied the part and get the whole file.
  const rest = {status: 206, body: ' whole file', headers: {'content-range': 'bytes 3-13/14'}}
  // The old 9 bytes are wrong on purpose: any of them that survived would show in the final text.
  const {transfer, folder, requests} = prepare([answer, answer.body === 'The' ? rest : full], {
    have: 'The w-o-e',
  })
  expect(await outcomeOf(transfer.run())).toBe('done')
  expect(folder.texts).toEqual({'file-1.part': whole})
  expect(requests).toHaveLength(requestCount)
})

test('a part that is all there already needs no byte more', async () => {
  // The server names a size of 14 and the part holds 14 bytes, so the refused range means that
  // nothing is left to fetch.
  const {transfer, folder} = prepare([{status: 416, headers: {'content-range': 'bytes */14'}}], {have: whole})
  expect(await outcomeOf(transfer.run())).toBe('done')
  expect(folder.texts).toEqual({'file-1.part': whole})
})

test('an address that has expired is renewed once', async () => {
  const renewed = prepare([{status: 403}, full])
  expect(await outcomeOf(renewed.transfer.run())).toBe('done')
  expect(renewed.requests.map(({address}) => address)).toEqual(['address 1', 'address 2'])
  // A second 403 straight after the renewal ends the transfer, without a third request.
  const refused = prepare([{status: 403}, {status: 403}])
  expect(await outcomeOf(refused.transfer.run())).toEqual(new AttachmentDownloadException(403))
})

test('a refusal for good is not asked again', async () => {
  const {transfer, requests} = prepare([{status: 404}])
  expect(await outcomeOf(transfer.run())).toEqual(new AttachmentDownloadException(404))
  expect(requests).toHaveLength(1)
})

test('a server that sends nothing more is left after half a minute, six times', async () => {
  const start = Date.now()
  const {transfer, requests} = prepare(Array(6).fill({ending: 'silence'}))
  expect(String(await outcomeOf(transfer.run()))).toContain('timed out after 30 s')
  expect(requests).toHaveLength(6)
  // Six silences of 30 s make 180 s, and the five pauses between them 59 s, so 239 s in all. No
  // pause follows the sixth failure.
  expect(Date.now() - start).toBe((6 * 30 + 2 + 4 + 8 + 15 + 30) * 1000)
})

describe('stopping', () => {
  const begin = async () => {
    const prepared = prepare([{...full, body: 'The whole', ending: 'silence'}])
    const outcome = prepared.transfer.run().catch(error => error)
    // After a second the 9 bytes are written and the next read is pending, so a stop has to break
    // into a silent stream.
    await vi.advanceTimersByTimeAsync(1000)
    return {...prepared, outcome}
  }

  test('a pause keeps what has come', async () => {
    const {transfer, folder, outcome} = await begin()
    transfer.pause()
    expect(await outcome).toBeInstanceOf(DownloadPausedException)
    expect(folder.texts).toEqual({'file-1.part': 'The whole'})
  })

  test('a cancel outdoes a pause', async () => {
    const {transfer, outcome} = await begin()
    transfer.pause()
    // The cancel replaces the reason the pause has set, and the later pause finds a reason there
    // and does nothing. All three calls come before the transfer can react.
    transfer.cancel()
    transfer.pause()
    expect(await outcome).toBeInstanceOf(DownloadCancelledException)
    expect(await outcome).not.toBeInstanceOf(DownloadPausedException)
  })
})

test('without a network it waits, and begins as soon as there is one', async () => {
  const {transfer, requests, progress, connection} = prepare([full])
  connection.change('none')
  const run = transfer.run()
  await vi.advanceTimersByTimeAsync(60_000)
  expect(progress.at(-1)?.phase).toBe('waitingForNetwork')
  expect(requests).toEqual([])
  connection.change('mobile')
  // The clock is not moved again, so this would hang if the transfer did not wake from the change
  // itself.
  await run
  expect(requests).toHaveLength(1)
})
