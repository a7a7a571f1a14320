import {createServer, type IncomingMessage, type ServerResponse} from 'node:http'
import type {AddressInfo} from 'node:net'
import {setTimeout as wait} from 'node:timers/promises'
import {Call} from './Call'
import {executeRequest, type GraphQLRequest} from './execute'
import {allowOtherOrigins, HttpError, readJson, sendJson} from './http'
import {loadRules} from './Rules'
import {Refusal, type RefusalCode} from './refusals'
import {Service} from './Service'
import {fillSampleSchools} from './sample/fillSampleSchools'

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
  /** Does what only parents, the clock or the school's office can do, as `/control/<name>` does. */
  readonly control: (name: string, given?: object) => Promise<unknown>
  readonly close: () => Promise<void>
}

/** A school service of its own, with a fresh sample school. */
export async function startSchoolServer(options: SchoolServerOptions = {}): Promise<SchoolServer> {
  const {port = 0, host = '127.0.0.1', scale = 1} = options
  const service = new Service(await loadRules())
  fillSampleSchools(service, scale)

  const server = createServer((request, response) => {
    answer(service, request, response).catch(error => {
      if (!(error instanceof HttpError)) console.error(error)
      if (response.headersSent) response.destroy()
      else sendJson(response, error instanceof HttpError ? error.status : 500, {message: error.message})
    })
  })
  await new Promise<void>((resolve, reject) => server.once('error', reject).listen(port, host, resolve))

  return {
    url: `http://${host}:${(server.address() as AddressInfo).port}`,
    control: (name, given) => control(service, name, given),
    async close() {
      service.close()
      server.closeAllConnections()
      await new Promise(resolve => server.close(resolve))
    },
  }
}

async function answer(service: Service, request: IncomingMessage, response: ServerResponse) {
  const {pathname} = new URL(request.url ?? '/', 'http://school')
  const [place, id, action] = pathname.slice(1).split('/').map(decodeURIComponent)

  // Not for pages of other origins: nothing but a test or a terminal shall change what the service does.
  if (place === 'control')
    return sendJson(response, 200, await control(service, id ?? '', await readJson(request)))

  allowOtherOrigins(request, response)
  if (request.method === 'OPTIONS') return response.writeHead(204).end()
  if (place === 'graphql') return answerGraphQL(service, request, response)
  if (action === 'stream' || id === 'stream')
    return openStream(service, request, response, place === 'bus' ? id : undefined)
  throw new HttpError(404, `Nothing at ${pathname}`)
}

async function answerGraphQL(service: Service, request: IncomingMessage, response: ServerResponse) {
  const asked = await readJson<GraphQLRequest>(request)
  const call = callOf(service, request)
  const fault = service.faults.next(asked.operationName ?? '')

  if (fault?.delayMs) await wait(fault.delayMs)
  if (fault?.drop === 'request') return response.destroy()
  if (fault?.status || fault?.body) return response.writeHead(fault.status ?? 200).end(fault.body)
  if (fault?.refuse) {
    const refusal = new Refusal(fault.refuse as RefusalCode, {
      ar: 'تعذّر تنفيذ الطلب',
      en: 'The request was refused',
    })
    return sendJson(response, 200, {data: null, errors: [refusal.toGraphQL(call.language)]})
  }
  const result = await executeRequest(call, asked)
  if (fault?.drop === 'reply') return response.destroy()
  sendJson(response, 200, result)
}

function openStream(service: Service, request: IncomingMessage, response: ServerResponse, busId?: string) {
  const call = callOf(service, request)
  try {
    const channel = busId ? `bus ${call.school.Bus.get(busId).id}` : `user ${call.user.id}`
    service.streams.open([channel, call.session.id], response)
  } catch (error) {
    if (!(error instanceof Refusal)) throw error
    sendJson(response, error.status, error.toGraphQL(call.language))
  }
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

async function control(service: Service, name: string, given: object = {}) {
  const act = service.rules.controls[name]
  if (!act)
    throw new HttpError(
      404,
      `There is no control "${name}", only ${Object.keys(service.rules.controls).join(', ')}`,
    )
  return (await act(service, given)) ?? {}
}
