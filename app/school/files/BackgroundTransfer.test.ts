import {afterEach, beforeEach, expect, test, vi} from 'vitest'
import {ScriptedDownloads} from '#/platform/background-downloads/ScriptedDownloads'
import type {ConnectionKind} from '#/platform/connectivity/Connectivity'
import {MemoryFolder} from '#/platform/file-folder/MemoryFolder'
import {lifecycle} from '#/platform/lifecycle'
import {notifications} from '#/platform/notifications'
import {preferences} from '#/platform/preferences'
import {DownloadPausedException} from '#/school/files/downloadFailures'
import type {FileApiClient} from '#/school/files/FileApiClient'
import {type DownloadRequest, LocalFileStore} from '#/school/files/LocalFileStore'
import {LogoutHooks} from '#/session/LogoutHooks'
import {SessionCubit} from '#/session/SessionCubit'
import type {SessionUser} from '#/session/SessionState'
import {provideService, service} from '#/shell/service'

/** The server's file, too large for the program to fetch by itself. */
let whole = ''
let version = '"1"'
const requests: {range?: string; ifMatch?: string}[] = []
const settled = () => new Promise(resolve => setTimeout(resolve, 5))

const video: DownloadRequest = {fileId: 'v', filename: 'trip.mp4', mimeType: 'video/mp4'}
const task = 'attachment-v'

/** The program on a phone, opened anew with the files and settings of the run before. */
function openProgram(
  folder = new MemoryFolder(),
  system = new ScriptedDownloads(folder),
  kind: ConnectionKind = 'wifi',
) {
  provideService(LogoutHooks, new LogoutHooks())
  provideService(SessionCubit, new SessionCubit())
  service(SessionCubit).reset({user: {account_id: 'huda'} as SessionUser})
  const api = {fetchDownloadUrl: async () => 'address'} as unknown as FileApiClient
  let change = (_: ConnectionKind) => {}
  const connection = {
    kind,
    listen(listener: typeof change) {
      change = listener
      return () => {}
    },
  }
  const store = new LocalFileStore(api, folder, connection, preferences, system)
  return {store, folder, system, connect: (now: ConnectionKind) => change(now)}
}

beforeEach(() => {
  for (const key of preferences.keys()) preferences.remove(key)
  requests.length = 0
  whole = 'film'.repeat(300_000)
  version = '"1"'
  vi.stubGlobal('fetch', async (_: string, {headers}: {headers: Record<string, string>}) => {
    const {Range: range, 'If-Match': ifMatch} = headers
    requests.push({...(range && {range}), ...(ifMatch && {ifMatch})})
    if (ifMatch && ifMatch !== version) return new Response(null, {status: 412})
    const from = Number(range?.match(/\d+/)?.[0] ?? 0)
    const place = from
      ? {'content-range': `bytes ${from}-${whole.length - 1}/${whole.length}`}
      : {'content-length': `${whole.length}`}
    return new Response(whole.slice(from), {status: from ? 206 : 200, headers: {etag: version, ...place}})
  })
})
afterEach(() => {
  vi.unstubAllGlobals()
  vi.restoreAllMocks()
})

test('the system fetches what is large; what is small is here before it has begun', async () => {
  const {store, folder, system} = openProgram()
  const download = store.download(video)
  await settled()
  expect(system.asked).toMatchObject([
    {id: task, address: 'address', headers: {'If-Match': '"1"'}, needsWifi: false, notice: {isShared: false}},
  ])
  await system.receive(task, whole, whole.length)
  expect(store.state.downloads.get('v')).toMatchObject({phase: 'receiving', received: whole.length})
  system.end(task)
  expect((await download).name).toBe('v.mp4')

  whole = 'a photo'
  await store.download({fileId: 'p', filename: 'p.jpg', mimeType: 'image/jpeg'})
  expect(folder.texts['p.jpg']).toBe('a photo')
  expect(system.asked).toHaveLength(1)
})

test.each([
  ['goes on from where the system was cut off', 0, '"1"'],
  ['begins again when the file has changed meanwhile', 1, '"2"'],
])('the program %s', async (_, changes, versionNow) => {
  vi.useFakeTimers()
  const {store, folder, system} = openProgram()
  const download = store.download(video)
  await vi.advanceTimersByTimeAsync(10)
  await system.receive(task, whole.slice(0, 100_000), whole.length)
  version = versionNow
  if (changes) whole = 'FILM'.repeat(300_000)
  system.end(task, 'connection abort')
  await vi.runAllTimersAsync()
  await download
  vi.useRealTimers()
  expect(requests[1]).toEqual({range: 'bytes=100000-', ifMatch: '"1"'})
  expect(folder.texts['v.mp4'] === whole).toBe(true)
  expect(system.asked).toHaveLength(1)
})

test.each([
  ['before', 'wifi'],
  ['before', 'mobile'],
  ['after', 'wifi'],
] as const)(
  'what the system has finished %s the next start is there, also offline (%s)',
  async (when, kind) => {
    const {folder, system, store} = openProgram()
    store.download(video, 'auto')
    await settled()
    system.closeProgram()
    vi.stubGlobal('fetch', () => Promise.reject(new TypeError('offline')))
    const finish = async () => {
      await system.receive(task, whole, whole.length)
      system.end(task)
    }
    if (when === 'before') await finish()
    const next = openProgram(folder, system, kind)
    await settled()
    if (when === 'after') await finish()
    await settled()
    expect(next.store.localFile('v')?.size).toBe(whole.length)
    expect(system.asked).toHaveLength(1)
  },
)

test('a moment without Wi-Fi stops and forgets nothing', async () => {
  const {store, system, connect} = openProgram()
  for (const fileId of ['v', 'w', 'x']) store.download({...video, fileId}, 'auto')
  await settled()
  connect('mobile')
  await settled()
  expect(system.running).toEqual([task, 'attachment-w'])
  await system.receive(task, whole, whole.length)
  system.end(task)
  connect('wifi')
  await settled()
  expect(system.running).toEqual(['attachment-w', 'attachment-x'])
})

test('what waits for Wi-Fi comes at once when the user asks for it', async () => {
  const {store, system} = openProgram()
  store.download(video, 'auto')
  await settled()
  expect(system.asked).toMatchObject([{needsWifi: true, notice: {isShared: true}}])
  store.download(video)
  await settled()
  expect(system.running).toEqual([task])
  expect(system.asked[1]).toMatchObject({needsWifi: false, notice: {isShared: false}})
})

test('signing out stops the system too, also in the middle of handing over', async () => {
  const {store, folder, system} = openProgram()
  const started = store.download(video)
  await settled()
  await system.receive(task, 'film', whole.length)
  const starting = store.download({...video, fileId: 'w'})
  await Promise.resolve()
  service(LogoutHooks).run()
  await expect(started).rejects.toBeInstanceOf(DownloadPausedException)
  await expect(starting).rejects.toBeInstanceOf(DownloadPausedException)
  await settled()
  expect(system.running).toEqual([])
  expect(folder.texts['v.part']).toBe('film')
})

test('a phone that puts the work off does not keep the user waiting', async () => {
  vi.useFakeTimers()
  const {store, folder} = openProgram()
  const download = store.download(video)
  await vi.runAllTimersAsync()
  await download
  vi.useRealTimers()
  expect(folder.texts['v.mp4'] === whole).toBe(true)
})

test('somebody who does not look is told of the end, and led back to where it began', async () => {
  const show = vi.spyOn(notifications, 'show')
  const {store, system} = openProgram()
  const download = store.download(video, 'user', {
    location: '/teacher/notifications/detail',
    membership: 'u1',
  })
  await settled()
  vi.spyOn(lifecycle, 'isInForeground', 'get').mockReturnValue(false)
  await system.receive(task, whole, whole.length)
  system.end(task)
  await download
  expect(show).toHaveBeenCalledExactlyOnceWith({
    id: task,
    title: 'dl.notif.complete',
    text: 'attach.kind.video',
    content: {download: {location: '/teacher/notifications/detail', membership: 'u1'}},
  })
})

test('files that were fetched ahead of time are worth one notification together', async () => {
  const show = vi.spyOn(notifications, 'show')
  const {store} = openProgram()
  vi.spyOn(lifecycle, 'isInForeground', 'get').mockReturnValue(false)
  whole = 'a photo'
  await Promise.all(['a', 'b', 'c'].map(fileId => store.download({...video, fileId}, 'auto')))
  expect(show.mock.calls).toMatchObject([[{title: 'dl.notif.savedTitle'}]])
})
