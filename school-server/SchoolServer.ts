import {createServer, type IncomingMessage, type ServerResponse} from 'node:http'
import type {AddressInfo} from 'node:net'
import {Call} from './Call'
import {executeRequest, type GraphQLRequest} from './execute'
import {answerFileRequest} from './fileEndpoints'
import {allowOtherOrigins, HttpError, readJson, sendJson} from './http'
import {loadRules} from './Rules'
import {Refusal} from './refusals'
import {Service} from './Service'
import {fillSampleSchools} from './sample/fillSampleSchools'
import {answerStorageRequest} from './storage'
import {sufferFault} from './sufferFault'

export interface SchoolServerOptions {
  /** 0, the default, takes any free port. */
  readonly port?: number
  /** Only this machine can reach the default, 127.0.0.1. */
  readonly host?: string
  /** 10 makes the sample school ten times larger. */
  readonly scale?: number
}

export interface SchoolServer {
  readonly url: string
  /** Does what only parents, the clock or the school's office can do, as `POST /control/<name>` does. */
  readonly control: (name: string, given?: object) => Promise<unknown>
  readonly close: () => Promise<void>
}

/** A school service of its own, with a fresh sample school. */
export async function startSchoolServer(options: SchoolServerOptions = {}): Promise<SchoolServer> {
  const {port = 0, host = '127.0.0.1', scale = 1} = options
  const service = new Service(await loadRules())
  fillSampleSchools(service, scale)

  const server = createServer((request, response) => {
    answer(service, request, response).catch(error => tellFailure(error, request, response, service))
  })
  await new Promise<void>((resolve, reject) => server.once('error', reject).listen(port, host, resolve))

  return {
    url: `http://${host}:${(server.address() as AddressInfo).port}`,
    control: async (name, given) => control(service, name, given),
    async close() {
      service.close()
      server.closeAllConnections()
      await new Promise(resolve => server.close(resolve))
    },
  }
}

async function answer(service: Service, request: IncomingMessage, response: ServerResponse) {
  const [place, ...rest] = request.url!.replace(/\?.*/, '').slice(1).split('/')

  if (place === 'control')
    return sendJson(response, 200, await answerControl(service, rest[0] ?? '', request))

  allowOtherOrigins(request, response)
  if (request.method === 'OPTIONS') return response.writeHead(204).end()
  const call = callOf(service, request)
  if (place === 'graphql') return answerGraphQL(call, request, response)
  if (rest.at(-1) === 'stream') return openStream(call, place === 'bus' ? rest[0] : undefined, response)

  // ids are left out of the place where a fault waits: `POST /files/confirm`, `GET /storage`
  const fault = service.faults.next(
    `${request.method} /${place === 'files' ? `files/${rest.at(-1)}` : place}`,
  )
  if (await sufferFault(fault, call, response)) return
  if (place === 'files') return answerFileRequest(call, request, response)
  if (place === 'storage') return answerStorageRequest(service, request, response, fault?.cutAfterBytes)
  throw new HttpError(404, `There is nothing at ${request.url}`)
}

async function answerGraphQL(call: Call, request: IncomingMessage, response: ServerResponse) {
  const asked = await readJson<GraphQLRequest>(request)
  const fault = call.service.faults.next(asked.operationName ?? '')
  if (await sufferFault(fault, call, response)) return
  const result = await executeRequest(call, asked)
  if (fault?.drop === 'reply') response.destroy()
  else sendJson(response, 200, result)
}

function openStream(
  {service, school, user, session}: Call,
  busId: string | undefined,
  response: ServerResponse,
) {
  if (!busId) return service.streams.open([`user ${user.id}`, session.id], response)
  const {id} = school.Bus.get(busId)
  return service.streams.open([`bus ${id}`, session.id], response, {type: 'BUS_SNAPSHOT'})
}

function callOf(service: Service, request: IncomingMessage) {
  const header = (name: string) => request.headers[name]?.toString() ?? null
  const token = header('authorization')?.replace('Bearer ', '') ?? ''
  const device = {name: header('x-device-name'), type: header('x-device-type')}
  return new Call(
    service,
    service.accounts.sessionOf(token),
    header('x-language') === 'en' ? 'en' : 'ar',
    device,
  )
}

function tellFailure(error: unknown, request: IncomingMessage, response: ServerResponse, service: Service) {
  if (response.destroyed) return
  if (error instanceof HttpError) return sendJson(response, error.status, {message: error.message})
  if (error instanceof Refusal)
    return sendJson(response, error.status, error.toGraphQL(callOf(service, request).language))
  console.error(error)
  if (response.headersSent) response.destroy()
  else sendJson(response, 500, {message: 'The service failed. Its window says why.'})
}

function answerControl(service: Service, name: string, request: IncomingMessage) {
  // A page of another origin cannot send this type without asking first, and is not allowed when it asks.
  if (request.headers['content-type'] !== 'application/json') throw new HttpError(415, 'Send JSON')
  return readJson<object>(request).then(given => control(service, name, given))
}

async function control(service: Service, name: string, given: object = {}) {
  const {controls} = service.rules
  if (!controls[name]) throw new HttpError(404, `The controls are ${Object.keys(controls).join(', ')}`)
  return (await controls[name](service, given)) ?? {}
}
