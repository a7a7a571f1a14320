import type {IncomingMessage, ServerResponse} from 'node:http'
import {Readable} from 'node:stream'
import {pipeline} from 'node:stream/promises'
import {largestFile} from './fileEndpoints'
import type {Service} from './Service'

/** Takes and gives the bytes of files, at signed addresses and without signing in, as object storage does. */
export async function answerStorageRequest(
  service: Service,
  request: IncomingMessage,
  response: ServerResponse,
  cutAfterBytes?: number,
) {
  const cut = (bytes: Readable) =>
    cutAfterBytes === undefined
      ? bytes
      : Readable.from(cutConnection(bytes, cutAfterBytes, response), {objectMode: false})
  const url = new URL(request.url!, `http://${request.headers.host}`)
  const name = url.pathname.split('/').at(-1)!
  if (!service.addresses.isValid(request.method!, url)) return refuse(response, 403, 'AccessDenied')

  if (request.method === 'PUT') {
    if (!(Number(request.headers['content-length']) <= largestFile))
      return refuse(response, 400, 'EntityTooLarge')
    const mimeType = request.headers['content-type'] ?? 'application/octet-stream'
    await service.files.write(name, mimeType, cut(request))
    return response.writeHead(200, {etag: service.files.find(name)!.etag}).end()
  }

  const file = service.files.find(name)
  if (!file) return refuse(response, 404, 'NoSuchKey')
  const {mimeType, size, etag} = file
  const condition = request.headers['if-match']
  if (condition && condition !== '*' && condition !== etag) return refuse(response, 412, 'PreconditionFailed')

  const asked = /^bytes=(\d+)-(\d*)$/.exec(request.headers.range ?? '')
  const start = Number(asked?.[1] ?? 0)
  const end = Math.min(Number(asked?.[2] || size - 1), size - 1)
  if (asked && start > end) {
    response.setHeader('content-range', `bytes */${size}`)
    return refuse(response, 416, 'InvalidRange')
  }
  response.writeHead(asked ? 206 : 200, {
    'accept-ranges': 'bytes',
    'content-type': mimeType,
    'content-length': size === 0 ? 0 : end - start + 1,
    'x-content-type-options': 'nosniff',
    etag,
    ...(asked && {'content-range': `bytes ${start}-${end}/${size}`}),
  })
  if (size === 0) response.end()
  else await pipeline(cut(service.files.read(name, {start, end})), response)
}

async function* cutConnection(bytes: AsyncIterable<Buffer>, after: number, response: ServerResponse) {
  let passed = 0
  for await (const chunk of bytes) {
    yield chunk.subarray(0, after - passed)
    passed += chunk.length
    if (passed < after) continue
    response.destroy()
    throw new Error('The connection was cut, as asked')
  }
}

function refuse(response: ServerResponse, status: number, code: string) {
  response.writeHead(status, {'content-type': 'application/xml'})
  response.end(`<?xml version="1.0" encoding="UTF-8"?>\n<Error><Code>${code}</Code></Error>`)
}
