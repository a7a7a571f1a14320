import type {JsonObject} from '#/api/Operation'
import {connectivity} from '#/platform/connectivity'
import {lifecycle} from '#/platform/lifecycle'
import {streamingFetch} from '#/platform/streaming-fetch'
import {clientHeaders} from '#/session/ClientMetadataService'
import {SecureTokenStore} from '#/session/SecureTokenStore'
import {withTimeLimit} from '#/session/withTimeLimit'
import {service} from '#/shell/service'
import {settings} from '#/shell/settings'

interface StreamRules {
  readonly path: string
  /** Takes each event's object, in the order in which they arrive. */
  readonly onEvent: (event: JsonObject) => void
  /** An event may be spread over several lines and ends with an empty one; else each line is one. */
  readonly joinsLines?: boolean
  /** A connection that does not answer, or then falls silent, for so many seconds is opened anew. */
  readonly patience?: {
    readonly answer: number
    readonly silence: number
    /** Watches for silence only once the server has shown that it sends signs of life. */
    readonly afterFirstSign?: boolean
  }
  /** Called each time the stream is there: events from before are never sent. */
  readonly onOpen?: () => void
  /** Called when the server refuses the stream: its user may have lost the right to it. */
  readonly onRefused?: () => void
  /** How much the pauses before a new attempt vary, so that not all phones come back at once. */
  readonly jitter?: number
}

/** What a server sends at once belongs to its greeting; what comes later is a sign of life. */
const greeting = 3000

/**
 * A stream of the server's events, connected again whenever it breaks, until it is closed. While nobody sees the
 * program it is not connected: browsers allow all windows together only a few connections.
 */
export class EventStreamClient {
  #connection: AbortController | undefined
  #retry: ReturnType<typeof setTimeout> | undefined
  #failures = 0
  #stopWatching = () => {}
  #hasSigns = false

  constructor(
    private readonly rules: StreamRules,
    private readonly tokens = service(SecureTokenStore),
  ) {}

  /** Starts afresh, whatever was open before. */
  open(): void {
    this.close()
    const startAfresh = (isInForeground = lifecycle.isInForeground) => {
      this.#disconnect()
      if (isInForeground) this.#start()
    }
    const stopWatchingScreen = lifecycle.listen(startAfresh)
    let {kind} = connectivity
    // With a network again the stream is opened at once. One that was open may have told of something that could not be
    // loaded.
    const stopWatchingNetwork = connectivity.listen(now => {
      const isBack = kind === 'none' && now !== 'none'
      kind = now
      if (isBack) startAfresh()
    })
    this.#stopWatching = () => {
      stopWatchingScreen()
      stopWatchingNetwork()
    }
    startAfresh()
  }

  close(): void {
    this.#stopWatching()
    this.#disconnect()
  }

  #start(): void {
    this.#failures = 0
    this.#connect()
  }

  #disconnect(): void {
    clearTimeout(this.#retry)
    this.#connection?.abort()
    this.#connection = undefined
  }

  async #connect(): Promise<void> {
    const connection = new AbortController()
    this.#connection = connection
    // No failure reaches the user: there is always another attempt.
    await this.#follow(connection.signal).catch(() => {})
    connection.abort()
    if (this.#connection !== connection) return
    const seconds = Math.min(2 ** Math.min(this.#failures++, 5), 30)
    const {jitter = 0} = this.rules
    const spread = 1 - jitter + 2 * jitter * Math.random()
    this.#retry = setTimeout(() => this.#connect(), seconds * 1000 * spread)
  }

  /** Reads one connection to its end. */
  async #follow(signal: AbortSignal): Promise<void> {
    const {path, patience, onOpen, onRefused} = this.rules
    const token = await this.tokens.read()
    if (signal.aborted) return
    const headers = {
      Accept: 'text/event-stream',
      'Cache-Control': 'no-cache',
      ...clientHeaders,
      ...(token && {Authorization: `Bearer ${token}`}),
    }
    const within = <Result>(wait: 'answer' | 'silence', work: Promise<Result>) =>
      patience && (this.#hasSigns || !patience.afterFirstSign) ? withTimeLimit(patience[wait], work) : work

    const answer = streamingFetch(settings.apiUrl + path, {headers, signal})
    const {status, body} = await within('answer', answer)
    if ([403, 404].includes(status)) onRefused?.()
    if (status !== 200 || !body) throw new Error(`SSE connection failed: ${status}`)
    this.#failures = 0
    onOpen?.()
    const answered = Date.now()

    const reader = body.getReader()
    const decoder = new TextDecoder('utf-8', {fatal: true})
    const readLine = this.#lineReader()
    let unfinished = ''
    while (!signal.aborted) {
      const {done, value} = await within('silence', reader.read())
      if (done || signal.aborted) return
      const lines = (unfinished + decoder.decode(value, {stream: true})).split('\n')
      unfinished = lines.pop()!
      if (Date.now() - answered > greeting && lines.some(line => line.startsWith(':'))) this.#hasSigns = true
      lines.forEach(readLine)
    }
  }

  #lineReader(): (line: string) => void {
    const {onEvent, joinsLines} = this.rules
    let data: string[] = []
    const finish = () => {
      const event = parseObject(data.join('\n'))
      data = []
      if (event) onEvent(event)
    }
    return line => {
      const [, value] = /^data:? ?(.*?)\r?$/.exec(line) ?? []
      if (value !== undefined) data.push(value)
      if (joinsLines ? /^\r?$/.test(line) : value !== undefined) finish()
    }
  }
}

function parseObject(text: string): JsonObject | undefined {
  try {
    const value = JSON.parse(text)
    return typeof value === 'object' && !Array.isArray(value) && value !== null ? value : undefined
  } catch {
    return undefined
  }
}
