/*
 * Tests LocalFileStore with its real queue and transfers, but with a folder in memory, a
 * connection that the test controls and a stubbed `fetch`. Each call of `fetch` adds an entry to
 * `requests`, through which the test sends bytes or ends the answer by hand; so it can stop a
 * download at any byte and look at the store, the folder and the preferences. A restart is played
 * by opening a second store on the same folder, while the preferences stay as they are.
 */
import {afterEach, beforeEach, describe, expect, test, vi} from 'vitest'
import {MemoryFolder} from '#/platform/file-folder/MemoryFolder'
import {preferences} from '#/platform/preferences'
import {DownloadPausedException, StorageFullException} from '#/school/files/downloadFailures'
import type {FileApiClient} from '#/school/files/FileApiClient'
import {type DownloadRequest, LocalFileStore, listSaved} from '#/school/files/LocalFileStore'
import {LogoutHooks} from '#/session/LogoutHooks'
import {SessionCubit} from '#/session/SessionCubit'
import type {SessionUser} from '#/session/SessionState'
import {provideService, service} from '#/shell/service'

/** The server's side of each download: its request, and the means to answer. */
const requests: {id: string; range: string | undefined; send: (text: string) => void; end: () => void}[] = []

/**
 * Shows the order in which downloads reached the network; a file that was asked for twice stands
 * here twice.
 */
const asked = () => requests.map(({id}) => id)
/**
 * Waits on a real timer, so that pending promises and stream reads can run before the test looks
 * at the result.
 */
const settled = () => new Promise(resolve => setTimeout(resolve, 5))
/**
 * The address of a file is its bare id, which is how the stubbed `fetch` knows the file it is
 * asked for.
 */
const api = {fetchDownloadUrl: async (id: string) => id} as unknown as FileApiClient

/**
 * Pass the folder of an earlier store to play a restart. The store begins to open, and to go on
 * with unfinished downloads, in its constructor, so preferences and session must be ready before
 * this call.
 */
function openStore(folder = new MemoryFolder()) {
  const connection = {
    kind: 'wifi' as 'wifi' | 'mobile',
    listener: (_: 'wifi' | 'mobile') => {},
    listen: (listener: (kind: never) => void) => {
      connection.listener = listener as never
      return () => {}
    },
  }
  const store = new LocalFileStore(api, folder, connection)
  const lose = () => {
    // The property changes before the listener is called, so that code which reads `kind` in
    // response sees the new value.
    connection.kind = 'mobile'
    connection.listener('mobile')
  }
  return {store, folder, loseWifi: lose}
}

const file = (fileId: string, details: Partial<DownloadRequest> = {}): DownloadRequest => ({
  fileId,
  filename: `${fileId}.pdf`,
  mimeType: 'application/pdf',
  ...details,
})

/**
 * `account_id` is the one field of the user that the store reads.
 */
const signIn = (account_id: string) => service(SessionCubit).reset({user: {account_id} as SessionUser})

// The store's constructor takes the hooks and the session from `service`, so fresh ones must be in
// place before a test opens a store. Signing in comes after that, or it would reach the session of
// the test before.
beforeEach(() => {
  for (const key of preferences.keys()) preferences.remove(key)
  requests.length = 0
  provideService(LogoutHooks, new LogoutHooks())
  provideService(SessionCubit, new SessionCubit())
  signIn('huda')
  vi.stubGlobal(
    'fetch',
    async (id: string, {headers, signal}: {headers: {Range?: string}; signal: AbortSignal}) => {
      const body = new ReadableStream({
        start(controller) {
          const send = (text: string) => controller.enqueue(new TextEncoder().encode(text))
          requests.push({id, range: headers.Range, send, end: () => controller.close()})
          // An aborted request must fail while its body is being read, as a real one does;
          // otherwise a paused download would wait for bytes without end.
          signal.addEventListener('abort', () => controller.error(new Error('aborted')))
        },
      })
      // `bytes=4-` gives 4, and the answer is then a 206 that starts at byte 4. Without a Range
      // header it is 0 and a plain 200 follows.
      const from = Number(headers.Range?.match(/\d+/)?.[0] ?? 0)
      const range = {status: 206, headers: {'content-range': `bytes ${from}-99/*`}}
      return new Response(body, from ? range : {})
    },
  )
})
afterEach(() => vi.unstubAllGlobals())

test('a file is fetched once and opens at once from then on, also after a restart', async () => {
  const {store, folder} = openStore()
  // Both calls come while the store is still opening, and they have to share one request.
  const both = [store.download(file('a')), store.download(file('a'))]
  await settled()
  requests[0]!.send('hello')
  requests[0]!.end()
  expect((await Promise.all(both)).map(({name}) => name)).toEqual(['a.pdf', 'a.pdf'])

  const next = openStore(folder).store
  await next.init()
  // The five bytes of `hello`, found again through the folder and the stored index.
  expect(next.localFile('a')?.size).toBe(5)
  await next.download(file('a'))
  expect(asked()).toEqual(['a'])
})

describe('the order of downloads', () => {
  test('what the user asks for takes the place of what nobody waits for', async () => {
    const {store, folder} = openStore()
    for (const id of ['a', 'b', 'c']) store.download(file(id), 'auto')
    await settled()
    // Two downloads run at a time, so `c` has to wait.
    expect(asked()).toEqual(['a', 'b'])
    requests[0]!.send('half')
    await settled()

    store.download(file('wanted'))
    await settled()
    expect(asked()).toEqual(['a', 'b', 'wanted'])
    expect(store.state.downloads.get('a')).toMatchObject({phase: 'queued'})

    // Ending this download frees a place in the queue.
    requests[2]!.end()
    await settled()
    // The download that gave way goes on before those behind it, from where it stopped.
    expect(requests[3]).toMatchObject({id: 'a', range: 'bytes=4-'})
    // Four bytes of `half` are in the part file already, so the server sends just the rest.
    requests[3]!.send(' and half')
    requests[3]!.end()
    await settled()
    expect(folder.texts['a.pdf']).toBe('half and half')
  })

  test('asking for a file that is being fetched ahead of time hurries it', async () => {
    const {store} = openStore()
    for (const id of ['a', 'b', 'c', 'd']) store.download(file(id), 'auto')
    await settled()
    store.download(file('d'))
    await settled()
    // `d` has overtaken `c`, which is still waiting for its turn.
    expect(asked()).toEqual(['a', 'b', 'd'])
  })

  test('what one view has no more use for goes on when another one shows it', async () => {
    const {store} = openStore()
    store.download(file('a'), 'auto')
    await settled()
    store.pauseAutomaticFor(['a'])
    // Asked for again at once, before the paused transfer has had time to end.
    const wanted = store.download(file('a'), 'auto')
    await settled()
    expect(asked()).toEqual(['a', 'a'])
    requests[1]!.end()
    expect(await wanted).toMatchObject({name: 'a.pdf'})
  })

  test('without Wi-Fi only what the user asked for goes on', async () => {
    const {store, loseWifi} = openStore()
    const automatic = store.download(file('a'), 'auto')
    store.download(file('b'))
    await settled()
    // With no stored choice the save mode is `wifiOnly`, so losing Wi-Fi pauses `a`, which was
    // fetched ahead of time, and leaves `b` alone.
    loseWifi()
    await expect(automatic).rejects.toBeInstanceOf(DownloadPausedException)
    expect([...store.state.downloads.keys()]).toEqual(['b'])
  })
})

describe('at the next start', () => {
  test.each([
    ['lost', undefined],
    ['cut off', '{"a": {"filena'],
    ['no index', '[]'],
    ['full of other things', '{"a": 5, "b": {"filename": 7, "mimeType": null, "savedAt": {}}}'],
  ])('no file is deleted when the index is %s', async (_, index) => {
    // In the first case nothing is stored at all.
    if (index) preferences.set('local_files_index', index)
    const folder = new MemoryFolder({'a.pdf': {text: 'A'}, 'b.mp4': {text: 'B'}})
    const {store} = openStore(folder)
    await store.init()
    expect(folder.texts).toEqual({'a.pdf': 'A', 'b.mp4': 'B'})
    // With no usable entry in the index, name and type come from the file's own name.
    expect(store.state.files.get('b')).toMatchObject({filename: 'b.mp4', mimeType: 'video/mp4'})
  })

  test('files and parts that nobody knows or wants are cleared away', async () => {
    const day = 24 * 60 * 60 * 1000
    preferences.set('local_files_index', '{"known": {"filename": "Plan"}, "gone": {}}')
    // Must name the user who is signed in. With no owner on record the store would forget the
    // unfinished downloads on opening, and `awaited.part` would have nobody waiting for it.
    preferences.set('local_files_owner', 'huda')
    preferences.set(
      'unfinished_downloads',
      JSON.stringify([{request: file('awaited'), priority: 'user'}, null]),
    )
    // Eight days is past both limits: seven days for a part, one minute for a file that the index
    // does not know.
    const old = {text: '…', changedAt: Date.now() - 8 * day}
    const folder = new MemoryFolder({
      'known.pdf': {text: 'Plan'},
      'stray.pdf': old,
      'otherwindow.pdf': {text: 'Just kept'},
      'known.part': {text: 'Pl'},
      'recent.part': {text: '…'},
      'old.part': old,
      'awaited.part': old,
    })
    const {store} = openStore(folder)
    await store.init()
    // `known.part` goes because the whole file is here, `old.part` because of its age.
    // `awaited.part` is as old but still wanted, and `otherwindow.pdf` is too new to be judged a
    // stray.
    expect(Object.keys(folder.texts)).toEqual(['known.pdf', 'otherwindow.pdf', 'recent.part', 'awaited.part'])
    expect(listSaved(store.state.files).map(({filename}) => filename)).toEqual(['Plan'])
  })

  test('what the user was waiting for goes on', async () => {
    const {store, folder} = openStore()
    store.download(file('a'))
    store.download(file('b'), 'auto')
    await settled()
    requests[0]!.send('half')
    await settled()
    // Empties the record, so that what follows shows the requests of the second start alone.
    requests.length = 0
    openStore(folder)
    await settled()
    // `b` is missing: nobody waited for it, so it was never written down as unfinished.
    expect(requests).toMatchObject([{id: 'a', range: 'bytes=4-'}])
  })
})

test('signing out stops every download and keeps what has come', async () => {
  const {store, folder} = openStore()
  const downloads = ['a', 'b', 'c'].map(id => store.download(file(id)))
  await settled()
  requests[0]!.send('half')
  await settled()
  service(LogoutHooks).run()
  for (const download of downloads) await expect(download).rejects.toBeInstanceOf(DownloadPausedException)
  // `c` was still queued and ends without a request.
  expect(asked()).toEqual(['a', 'b'])
  expect(folder.texts['a.part']).toBe('half')
  expect(preferences.get('unfinished_downloads')).toBe('[]')
})

test('who signs in next on the same device gets neither the files nor what was still to come', async () => {
  const {store, folder} = openStore(new MemoryFolder({'a.pdf': {text: 'A'}}))
  await store.init()
  // The same person signs out and in again; the owner on record still matches, so the files stay.
  service(SessionCubit).reset()
  signIn('huda')
  await settled()
  expect(listSaved(store.state.files)).toHaveLength(1)
  store.download(file('awaited'))
  await settled()
  requests[0]!.send('half')
  await settled()

  // Her session ends while the program is closed.
  provideService(SessionCubit, new SessionCubit())
  const next = openStore(folder).store
  await settled()
  // While nobody is signed in the download does not go on, although it is still on the list.
  expect(asked()).toEqual(['awaited'])
  // The owner on record is `huda`, so the store drops the unfinished list and deletes the files,
  // the half that had come included.
  signIn('omar')
  await settled()
  expect(asked()).toEqual(['awaited'])
  expect(folder.texts).toEqual({})
  expect(listSaved(next.state.files)).toEqual([])
})

test('a full device is named as such, and what had come makes room', async () => {
  const {store, folder} = openStore()
  const download = store.download(file('a'))
  await settled()
  requests[0]!.send('half')
  await settled()
  folder.isFull = true
  requests[0]!.send('more')
  await expect(download).rejects.toBeInstanceOf(StorageFullException)
  // The store does not make the caller wait for the deletion of the part, so it may end after the
  // rejection.
  await settled()
  expect(folder.texts).toEqual({})
})

test('an id never becomes a path, nor a name an ending that means something else', async () => {
  const {store} = openStore()
  // Ids become file names, so anything but word characters and hyphens is refused before a request
  // is made.
  await expect(store.download(file('../../secrets'))).rejects.toThrow('Not the id of a file')
  const download = store.download(file('a', {filename: 'x.part', mimeType: 'text/x-part'}))
  await settled()
  requests[0]!.end()
  // The ending `.part` marks unfinished downloads; a whole file that bore it would be taken for
  // one at the next start.
  expect((await download).name).toBe('a.bin')
})

test('deleting everything leaves alone what is on its way', async () => {
  const {store, folder} = openStore(new MemoryFolder({'kept.pdf': {text: 'A'}}))
  store.download(file('a'))
  await settled()
  requests[0]!.send('half')
  // The bytes must have reached `a.part` before the deletion starts, or there would be nothing to
  // spare.
  await settled()
  await store.deleteAll()
  expect(folder.texts).toEqual({'a.part': 'half'})
  expect(listSaved(store.state.files)).toEqual([])
})
