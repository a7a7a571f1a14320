/*
 * Plays the server of an event stream on a real local port and checks what the clients make of it.
 * Each test gets a new server, at which `settings.apiUrl` points. The server keeps its responses
 * in `connections`, in order of arrival, and a test writes to them, ends them or changes `status`
 * for the requests to come. Calling `show` plays the screen going off and on. The last two tests
 * need no connection: they emit or parse directly.
 */
import {createServer, type Server, type ServerResponse} from 'node:http'
import type {AddressInfo} from 'node:net'
import {afterEach, beforeEach, expect, test, vi} from 'vitest'
import {lifecycle} from '#/platform/lifecycle'
import {type BusLiveEvent, busEventStream, parseBusEvent} from '#/session/BusEventStream'
import {RealtimeService} from '#/session/RealtimeService'
import {settings} from '#/shell/settings'

let server: Server
let connections: ServerResponse[]
let status: number
let show: (isInForeground: boolean) => void

beforeEach(async () => {
  connections = []
  status = 200
  vi.spyOn(lifecycle, 'listen').mockImplementation(listener => {
    show = listener
    return () => {}
  })
  server = createServer((_, response) => {
    connections.push(response)
    response.writeHead(status, {'content-type': 'text/event-stream'})
    // Node sends the head only with the first piece of the body, so without this line the client
    // would go on waiting for its answer.
    if (status === 200) response.write(': connected\n\n')
    else response.end()
  })
  await new Promise<void>(resolve => server.listen(0, '127.0.0.1', resolve))
  settings.apiUrl = `http://127.0.0.1:${(server.address() as AddressInfo).port}`
})
afterEach(() => {
  // `close` alone would wait for the streams, which have no end of their own.
  server.closeAllConnections()
  server.close()
})

/** Patient, for machines that have other things to do. */
const until = (isSo: () => boolean) => vi.waitUntil(isSo, 30_000)
const connected = (count: number) => until(() => connections.length === count)

test('a letter, a line or an event that comes in pieces is put together', async () => {
  const events: BusLiveEvent[] = []
  const stream = busEventStream(
    'bus 7',
    event => events.push(event),
    () => {},
  )
  stream.open()
  await connected(1)
  const text =
    'event: move\r\ndata: {"type": "BUS_LOCATION", "trip_id": "رحلة",\r\ndata:"latitude": 33.5, "longitude": 36}\r\n\r\n'
  // Arabic letters take two bytes each in UTF-8, so single bytes cut through letters, through
  // `\r\n` and through the event. The two data lines are joined by a line break, which JSON allows
  // between members.
  for (const byte of new TextEncoder().encode(text)) {
    connections[0]!.write(new Uint8Array([byte]))
    await new Promise(resolve => setImmediate(resolve))
  }
  await until(() => events.length > 0)
  expect(events).toMatchObject([{tripId: 'رحلة', latitude: 33.5, longitude: 36, recordedAt: undefined}])
  stream.close()
})

/** Counts how often one is told that there are new messages. */
function listen() {
  const realtime = new RealtimeService()
  const listener = vi.fn()
  realtime.messages.listen(listener)
  return {realtime, heard: (times: number) => until(() => listener.mock.calls.length === times)}
}

test('a broken or refused connection is opened again, until the stream is closed', async () => {
  const {realtime, heard} = listen()
  status = 401
  realtime.start()
  await connected(1)
  status = 200
  await connected(2)
  // The first news is told as the stream opens: something may have happened before.
  await heard(1)
  // Neither an array nor broken JSON is an object, so only the last of the three counts as news.
  connections[1]!.write('data: [1]\n\ndata: no JSON\n\ndata: {"type":"MESSAGE_NEW"}\n\n')
  await heard(2)
  connections[1]!.end()
  await connected(3)
  await heard(3)
  realtime.stop()
  connections[2]!.write('data: {"type":"MESSAGE_NEW"}\n\n')
  // The check below would succeed at once, so a message that still got through is given time to
  // arrive.
  await new Promise(resolve => setTimeout(resolve, 50))
  await heard(3)
})

test('nobody’s window holds no connection; back on the screen it asks for what it missed', async () => {
  const {realtime, heard} = listen()
  realtime.start()
  await connected(1)
  await heard(1)
  show(false)
  await until(() => connections[0]!.destroyed)
  show(true)
  await connected(2)
  await heard(2)
  realtime.stop()
})

test('silence is taken for a dead connection only from a server that sends signs of life', async () => {
  vi.useFakeTimers({toFake: ['setTimeout', 'clearTimeout', 'Date']})
  const {realtime, heard} = listen()
  const pass = (seconds: number) => vi.advanceTimersByTimeAsync(seconds * 1000)
  const message = 'data: {"type":"MESSAGE_NEW"}\n\n'
  realtime.start()
  await connected(1)
  await heard(1)
  connections[0]!.write(message)
  await heard(2)
  await pass(100)
  expect(connections).toHaveLength(1)
  // This comes 100 seconds after the opening, past the 3 seconds of `greeting`, so the line with
  // the colon counts as a sign of life. The message behind it shows the test when it has been
  // read.
  connections[0]!.write(`: still here\n\n${message}`)
  await heard(3)
  // From here on 30 seconds of silence are borne, but not 40.
  await pass(30)
  expect(connections).toHaveLength(1)
  await pass(10)
  await connected(2)
  realtime.stop()
  vi.useRealTimers()
})

test('a burst of news is told at once, and once more when it is over', () => {
  vi.useFakeTimers()
  const {categories} = new RealtimeService()
  const heard = vi.fn()
  categories.listen(heard)
  // FEES goes out at once and is not repeated; the second BUS adds nothing to the first.
  for (const category of ['FEES', 'BUS', 'GRADE', 'BUS']) categories.emit(category)
  expect(heard.mock.calls).toEqual([['FEES']])
  vi.advanceTimersByTime(10_000)
  // An open page may wait for any of them.
  expect(heard.mock.calls).toEqual([['FEES'], ['BUS'], ['GRADE']])
  vi.useRealTimers()
})

test.each([
  [{type: 'BUS_LOCATION', trip_id: '1', latitude: '33', longitude: 36}, undefined],
  [{type: 'BUS_STUDENT_EVENT', trip_id: '1'}, undefined],
  [{type: 'BUS_PAINTED'}, undefined],
  [{type: 'BUS_TRIP_ENDED', trip_id: '1'}, {type: 'BUS_TRIP_ENDED'}],
])('the bus event %j', (data, event) => {
  expect(parseBusEvent(data)).toEqual(event)
})
