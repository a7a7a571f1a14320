import type {IncomingMessage, ServerResponse} from 'node:http'
import {gzipSync} from 'node:zlib'

const largestBody = 5 * 1024 * 1024

export async function readJson<T>(request: IncomingMessage): Promise<T> {
  const chunks: Buffer[] = []
  let size = 0
  for await (const chunk of request as AsyncIterable<Buffer>) {
    size += chunk.length
    if (size > largestBody) throw new HttpError(413, 'The request is too large')
    chunks.push(chunk)
  }
  try {
    return JSON.parse(Buffer.concat(chunks).toString() || '{}')
  } catch {
    throw new HttpError(400, 'The request is no JSON')
  }
}

/** Shorter answers fit into one packet anyway. */
const smallestCompressed = 1024

/** Compresses the answer where the program accepts that: on a slow line a list would take minutes without. */
export function sendJson(response: ServerResponse, status: number, body: unknown) {
  const text = Buffer.from(JSON.stringify(body))
  const isCompressed =
    text.length >= smallestCompressed &&
    /\bgzip\b/.test(response.req.headers['accept-encoding']?.toString() ?? '')
  const sent = isCompressed ? gzipSync(text) : text
  response.writeHead(status, {
    'content-type': 'application/json',
    'content-length': sent.length,
    vary: 'accept-encoding',
    ...(isCompressed && {'content-encoding': 'gzip'}),
  })
  response.end(sent)
}

/** Begins the reply and then cuts it: when no reply has begun, browsers send the request again by themselves. */
export function cutReply(response: ServerResponse, body: unknown, length: number) {
  const text = JSON.stringify(body)
  response.writeHead(200, {'content-type': 'application/json', 'content-length': Buffer.byteLength(text)})
  response.write(text.slice(0, length), () => response.destroy())
}

export class HttpError extends Error {
  constructor(
    readonly status: number,
    message: string,
  ) {
    super(message)
  }
}

/** The headers that the program sends. The README asks a school's real service to allow the same. */
const allowedHeaders = [
  ...['authorization', 'content-type', 'cache-control', 'range', 'if-match'],
  ...['x-device-id', 'x-device-name', 'x-device-type', 'x-language'],
  ...['x-app-version', 'x-app-build', 'x-app-audience', 'x-app-brand'],
].join(', ')

/** Lets pages of any origin call the service. Their token is in a header, so there is no cookie to misuse. */
export function allowOtherOrigins(request: IncomingMessage, response: ServerResponse) {
  response.setHeader('access-control-allow-origin', '*')
  response.setHeader(
    'access-control-expose-headers',
    'date, etag, content-range, accept-ranges, content-length',
  )
  if (request.method !== 'OPTIONS') return
  response.setHeader('access-control-allow-methods', 'GET, POST, PUT')
  response.setHeader('access-control-allow-headers', allowedHeaders)
  response.setHeader('access-control-max-age', '7200')
}
