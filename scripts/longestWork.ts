import type {Page} from '@playwright/test'
import {slowdown} from './slowDown'

interface TraceEvent {
  readonly name: string
  readonly pid: number
  readonly tid: number
  readonly args: {readonly name?: string}
  /** Microseconds that the processor spent on it, however busy the machine is otherwise. */
  readonly tdur?: number
}

/** The longest that the page is held up by one piece of work, on the slow processor. */
export async function longestWork(page: Page, action: () => Promise<unknown>) {
  return Math.round(Math.max(...(await workDuring(page, action))) * slowdown)
}

/** How long each piece of work took that held up a page, in milliseconds of the processor. */
export async function workDuring(page: Page, action: () => Promise<unknown>): Promise<number[]> {
  const devtools = await page.context().newCDPSession(page)
  const events: TraceEvent[] = []
  devtools.on('Tracing.dataCollected', ({value}) => events.push(...(value as unknown as TraceEvent[])))
  await devtools.send('Tracing.start', {categories: 'toplevel', transferMode: 'ReportEvents'})
  await action()
  const isComplete = new Promise(resolve => devtools.once('Tracing.tracingComplete', resolve))
  await devtools.send('Tracing.end')
  await isComplete
  await devtools.detach()
  const main = events.filter(({name, args}) => name === 'thread_name' && args.name === 'CrRendererMain')
  const work = events.filter(({pid, tid}) => main.some(thread => thread.pid === pid && thread.tid === tid))
  return work.map(({tdur = 0}) => tdur / 1000)
}
