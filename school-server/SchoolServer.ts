import {createServer} from 'node:http'
import type {AddressInfo} from 'node:net'
import {fillSampleSchools} from './sample/fillSampleSchools'
import {answerRequest} from './service/answerRequest'
import {loadRules} from './service/Rules'
import {Service} from './service/Service'

interface SchoolServerOptions {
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

  // On a slow line a large file takes longer than the usual five minutes.
  const server = createServer({requestTimeout: 0}, (request, response) =>
    answerRequest(service, request, response),
  )
  await new Promise<void>((resolve, reject) => server.once('error', reject).listen(port, host, resolve))

  return {
    url: `http://${host}:${(server.address() as AddressInfo).port}`,
    control: (name, given) => service.control(name, given),
    async close() {
      service.close()
      server.closeAllConnections()
      await new Promise(resolve => server.close(resolve))
    },
  }
}
