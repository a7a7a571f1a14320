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
  return Math.round((Math.max(...work.map(({tdur = 0}) => tdur)) / 1000) * slowdown)
}
