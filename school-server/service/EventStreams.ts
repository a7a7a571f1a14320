import type {ServerResponse} from 'node:http'

interface StreamEvent {
  readonly type: string
  readonly [detail: string]: unknown
}

const heartbeatEvery = 15_000

const lineOf = (event: StreamEvent) => `data: ${JSON.stringify(event)}\n\n`

/** Open server-sent-event connections. Each listens on its channels: a user's or a bus's, and its session's. */
export class EventStreams {
  private readonly listeners = new Map<ServerResponse, readonly string[]>()
  /** A silent service sends no heartbeat, so that programs take the connection for lost. */
  isSilent = false
  private readonly heartbeat = setInterval(() => {
    if (this.isSilent) return
    for (const response of this.listeners.keys()) response.write(': still here\n\n')
  }, heartbeatEvery).unref()

  open(channels: readonly string[], response: ServerResponse, firstEvent?: StreamEvent) {
    response.writeHead(200, {
      'content-type': 'text/event-stream',
      'cache-control': 'no-cache, no-transform',
      connection: 'keep-alive',
    })
    response.write(firstEvent ? lineOf(firstEvent) : ': connected\n\n')
    this.listeners.set(response, channels)
    response.on('close', () => this.listeners.delete(response))
  }

  send(channel: string, event: StreamEvent) {
    this.each(channel, response => response.write(lineOf(event)))
  }

  end(channel: string) {
    this.each(channel, response => response.end())
  }

  close() {
    clearInterval(this.heartbeat)
    for (const response of this.listeners.keys()) response.end()
  }

  private each(channel: string, act: (response: ServerResponse) => void) {
    for (const [response, channels] of this.listeners) if (channels.includes(channel)) act(response)
  }
}
