import type {IncomingMessage, ServerResponse} from 'node:http'
import {Readable} from 'node:stream'
import {pipeline} from 'node:stream/promises'
import {largestFile} from './fileEndpoints'
import type {Service} from './Service'

/** Passes a file's bytes on; where a test asks for it, cuts the connection after some of them. */
type Pass = (bytes: Readable) => Readable

/** Receives and sends files at signed addresses, without a session, as object storage does. */
export function answerStorageRequest(
  service: Service,
  request: IncomingMessage,
  response: ServerResponse,
  cutAfterBytes?: number,
) {
  const url = new URL(request.url!, `http://${request.headers.host}`)
  const name = url.pathname.split('/').at(-1)!
  if (!service.addresses.isValid(request.method!, url)) return refuse(response, 403, 'AccessDenied')
  const pass: Pass = bytes =>
    cutAfterBytes === undefined
      ? bytes
      : Readable.from(cutConnection(bytes, cutAfterBytes, response), {objectMode: false})
  return request.method === 'PUT'
    ? takeBytes(service, name, request, response, pass)
    : giveBytes(service, name, request, response, pass)
}

async function takeBytes(
  {files, announcedFiles}: Service,
  name: string,
  request: IncomingMessage,
  response: ServerResponse,
  pass: Pass,
) {
  const [id, quality] = name.split('.')
  const announced = announcedFiles.get(id!)
  const copy = quality === 'high' ? announced?.high : announced
  if (!copy) return refuse(response, 403, 'AccessDenied')
  if (!(Number(request.headers['content-length']) <= largestFile)) {
    return refuse(response, 400, 'EntityTooLarge')
  }
  await files.write(name, copy.mime_type, pass(request))
  response.writeHead(200, {etag: files.find(name)!.etag}).end()
}

async function giveBytes(
  {files}: Service,
  name: string,
  {headers}: IncomingMessage,
  response: ServerResponse,
  pass: Pass,
) {
  const file = files.find(name)
  if (!file) return refuse(response, 404, 'NoSuchKey')
  const {mimeType, size, etag} = file
  const condition = headers['if-match']
  if (condition && condition !== '*' && condition !== etag) return refuse(response, 412, 'PreconditionFailed')

  const asked = /^bytes=(\d+)-(\d*)$/.exec(headers.range ?? '')
  const start = Number(asked?.[1] ?? 0)
  const end = Math.min(Number(asked?.[2] || size - 1), size - 1)
  if (asked && start > end) {
    response.setHeader('content-range', `bytes */${size}`)
    return refuse(response, 416, 'InvalidRange')
  }
  response.writeHead(asked ? 206 : 200, {
    'accept-ranges': 'bytes',
    'content-type': mimeType,
    'content-length': end - start + 1,
    'x-content-type-options': 'nosniff',
    etag,
    ...(asked && {'content-range': `bytes ${start}-${end}/${size}`}),
  })
  if (size === 0) response.end()
  else await pipeline(pass(files.read(name, {start, end})), response)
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
