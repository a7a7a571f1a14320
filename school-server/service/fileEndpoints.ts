import type {IncomingMessage, ServerResponse} from 'node:http'
import type {Call} from './Call'
import {HttpError, readJson, sendJson} from './http'

interface Copy {
  readonly mime_type: string
  readonly size_bytes: number
}

/** The announcement of a file, before its bytes are sent. The size of its high-quality copy is only an estimate. */
export interface AnnouncedFile extends Copy {
  readonly filename: string
  readonly high?: Copy
  readonly duration_ms?: number
}

export const largestFile = 100 * 1024 * 1024

const supported =
  /^(image\/(jpeg|png|gif|webp|heic)|(video|audio)\/[\w-]+|application\/(pdf|msword|octet-stream|vnd\.[\w.-]+)|text\/(plain|csv))$/

/** `POST /files/upload-url`, `POST /files/<id>/confirm` and `GET /files/<id>/url`. */
export async function answerFileRequest(call: Call, request: IncomingMessage, response: ServerResponse) {
  const {pathname, searchParams, origin} = new URL(request.url!, `http://${request.headers.host}`)
  const [, , id = '', action] = pathname.split('/')

  if (id === 'upload-url') return sendJson(response, 201, announceFile(call, await readJson(request), origin))
  if (action === 'confirm') {
    confirmFile(call, id, (await readJson<{skip_high?: boolean}>(request)).skip_high ?? false)
    return sendJson(response, 200, {file_id: id})
  }
  if (action === 'url')
    return sendJson(response, 200, addressOf(call, id, searchParams.get('quality'), origin))
  throw new HttpError(404, `Nothing at ${pathname}`)
}

function announceFile({school, service}: Call, file: AnnouncedFile, origin: string) {
  for (const copy of [file, file.high]) {
    if (copy && !supported.test(copy.mime_type)) throw new HttpError(400, 'Unsupported file type')
  }
  if (!file.filename || !(file.size_bytes <= largestFile))
    throw new HttpError(400, 'The file is too large or has no name')

  const id = service.newId('File')
  service.announcedFiles.set(id, {...file, school})
  const uploadAddress = (quality: string) =>
    service.addresses.sign('PUT', `${origin}/storage/${id}.${quality}`)
  return {
    file_id: id,
    upload_url: uploadAddress('standard'),
    ...(file.high && {high_upload_url: uploadAddress('high')}),
  }
}

/** Accepts a repeated request: the program asks again when the first answer was lost. */
function confirmFile({school, service}: Call, id: string, skipHigh: boolean) {
  if (school.File.find(id)) return
  const announced = service.announcedFiles.get(id)
  if (announced?.school !== school) throw new HttpError(404, 'There is no such file')
  const standard = service.files.find(`${id}.standard`)
  const high = skipHigh ? undefined : service.files.find(`${id}.high`)
  if (standard?.size !== announced.size_bytes || (announced.high && !skipHigh && !high)) {
    throw new HttpError(409, 'The file has not arrived')
  }
  service.announcedFiles.delete(id)
  school.File.add({
    id,
    filename: announced.filename,
    mime_type: announced.mime_type,
    duration_ms: announced.duration_ms ?? null,
  })
}

function addressOf({school, service}: Call, id: string, asked: string | null, origin: string) {
  if (!school.File.find(id)) throw new HttpError(404, 'There is no such file')
  const quality = asked === 'high' && service.files.find(`${id}.high`) ? 'high' : 'standard'
  const name = `${id}.${quality}`
  const url = service.addresses.sign('GET', `${origin}/storage/${name}`)
  return {url, quality, size_bytes: service.files.find(name)?.size}
}
