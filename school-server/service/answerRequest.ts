import type {IncomingMessage, ServerResponse} from 'node:http'
import {busOf} from '../rules/transport/buses'
import {answerStorageRequest} from './answerStorageRequest'
import {Call} from './Call'
import {executeRequest, type GraphQLRequest} from './executeRequest'
import {answerFileRequest} from './fileEndpoints'
import {allowOtherOrigins, cutReply, HttpError, readJson, sendJson} from './http'
import {mapServices} from './mapServices'
import {Refusal} from './refusals'
import type {Service} from './Service'
import {sufferFault} from './sufferFault'
import {websitePages} from './websitePages'

export async function answerRequest(service: Service, request: IncomingMessage, response: ServerResponse) {
  const call = Call.from(service, request)
  try {
    await findAnswer(call, request, response)
  } catch (error) {
    if (response.destroyed) return
    if (error instanceof HttpError) return sendJson(response, error.status, {message: error.message})
    if (error instanceof Refusal) return sendJson(response, error.status, error.toGraphQL(call.language))
    console.error(error)
    if (response.headersSent) response.destroy()
    else sendJson(response, 500, {message: 'The service failed. Its window says why.'})
  }
}

async function findAnswer(call: Call, request: IncomingMessage, response: ServerResponse) {
  const {service} = call
  const {method, url} = request
  const [place, ...rest] = url!.replace(/\?.*/, '').slice(1).split('/')

  if (place === 'control') return answerControl(call, rest[0] ?? '', request, response)
  allowOtherOrigins(request, response)
  response.setHeader('date', service.clock.now().toUTCString())
  if (method === 'OPTIONS') return response.writeHead(204).end()
  if (place === 'graphql') return answerGraphQL(call, request, response)
  if (rest.at(-1) === 'stream') return openStream(call, place === 'bus' ? rest[0] : undefined, response)

  // Tests name the place of a fault without ids: `POST /files/confirm`, `GET /storage`, `GET /map`.
  const fault = service.faults.next(`${method} /${place}${place === 'files' ? `/${rest.at(-1)}` : ''}`)
  if (await sufferFault(fault, call, response)) return
  if (place === 'files') return answerFileRequest(call, request, response)
  if (place === 'storage') return answerStorageRequest(service, request, response, fault?.cutAfterBytes)
  const mapService = mapServices[place!]
  if (mapService) return sendJson(response, 200, mapService(new URL(url!, 'http://service')))
  const page = websitePages[url!]
  if (page) return response.writeHead(200, {'content-type': 'text/html'}).end(page)
  throw new HttpError(404, `There is nothing at ${url}`)
}

async function answerControl(
  {service}: Call,
  name: string,
  request: IncomingMessage,
  response: ServerResponse,
) {
  // Keeps foreign pages out: before they can send this type, browsers ask for leave, and get none here.
  if (request.headers['content-type'] !== 'application/json') throw new HttpError(415, 'Send JSON')
  sendJson(response, 200, await service.control(name, await readJson(request)))
}

async function answerGraphQL(call: Call, request: IncomingMessage, response: ServerResponse) {
  const asked = await readJson<GraphQLRequest>(request)
  const fault = call.service.faults.next(asked.operationName ?? '')
  if (await sufferFault(fault, call, response)) return
  const result = await executeRequest(call, asked)
  const length = fault?.drop === 'reply' ? 1 : fault?.cutAfterBytes
  if (length) cutReply(response, result, length)
  else sendJson(response, 200, result)
}

function openStream(call: Call, busId: string | undefined, response: ServerResponse) {
  const {service, user, session} = call
  if (!busId) return service.streams.open([`user ${user.id}`, session.id], response)
  const bus = busOf(call, busId)
  return service.streams.open([`bus ${bus.id}`, session.id], response, {
    type: 'BUS_SNAPSHOT',
    trip: bus.active_trip,
  })
}
