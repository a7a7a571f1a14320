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

/** What fits into one packet is sent as it is. */
const smallestCompressed = 1024

/** Compressed for whoever takes that, as every server does: on a slow line a list would take minutes without. */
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

/** A browser sends a request once more by itself when no answer has begun: so this one begins, and breaks off. */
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

/** What the program sends. The README asks the same of a school's real service. */
const allowedHeaders = [
  ...['authorization', 'content-type', 'cache-control', 'range', 'if-match'],
  ...['x-device-id', 'x-device-name', 'x-device-type', 'x-language'],
  ...['x-app-version', 'x-app-build', 'x-app-audience', 'x-app-brand'],
].join(', ')

/** Lets a page of any origin call the service. It carries its token in a header, so no cookie can be misused. */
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
