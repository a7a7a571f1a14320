import type {ServerResponse} from 'node:http'
import {setTimeout as wait} from 'node:timers/promises'
import type {Call} from './Call'
import type {Fault} from './Faults'
import {sendJson} from './http'
import {Refusal} from './refusals'

/** Lets a request suffer its fault. True when the fault has ended the request. */
export async function sufferFault(fault: Fault | undefined, call: Call, response: ServerResponse) {
  if (!fault) return false
  const {delayMs, drop, status, body, refuse} = fault
  if (delayMs) await wait(delayMs)
  if (drop === 'request') response.destroy()
  else if (refuse) {
    const refusal = new Refusal(refuse, {ar: 'رُفض الطلب', en: 'The request was refused'})
    sendJson(response, 200, {data: null, errors: [refusal.toGraphQL(call.language)]})
  } else if (status || body) response.writeHead(status ?? 200).end(body)
  return response.destroyed || response.writableEnded
}
