import type {Page} from '@playwright/test'
import {slowdown} from './slowDown'

interface TraceEvent {
  readonly name: string
  readonly pid: number
  readonly tid: number
  /** Microseconds, as are those that follow. */
  readonly ts: number
  readonly dur?: number
  /** What the processor spent on it, however busy the machine is otherwise. */
  readonly tdur?: number
  readonly args: {readonly name?: string}
}

/** The longest that the page is held up by one piece of work, on the slow processor. */
export async function longestWork(page: Page, action: () => Promise<unknown>) {
  return Math.round(Math.max(...(await workDuring(page, action))) * slowdown)
}

/** How long each piece of work took that held up a page, in milliseconds of the processor. */
export async function workDuring(page: Page, action: () => Promise<unknown>): Promise<number[]> {
  const work = await trace(page, action, 'toplevel')
  return work.map(({tdur = 0}) => tdur / 1000)
}

/**
 * All work together that each frame waits for, on the slow processor. A busy machine makes frames late, but does not
 * change this.
 */
export async function workPerFrame(page: Page, action: () => Promise<unknown>) {
  const events = await trace(page, action, 'toplevel,benchmark')
  const frames: number[] = []
  let work = 0
  let busyUntil = 0
  const lasting = events.filter(({dur}) => dur !== undefined).sort((one, other) => one.ts - other.ts)
  for (const {name, ts, dur = 0, tdur = 0} of lasting) {
    // The parts of a piece of work are in its own time already.
    if (ts >= busyUntil) {
      work += (tdur / 1000) * slowdown
      busyUntil = ts + dur
    }
    if (name !== 'ProxyMain::BeginMainFrame') continue
    frames.push(Math.round(work))
    work = 0
  }
  frames.sort((one, other) => one - other)
  return {'median (ms)': frames[Math.floor(frames.length / 2)]!, 'longest (ms)': frames.at(-1)!}
}

/** What the browser did meanwhile in the thread that draws the page. */
async function trace(page: Page, action: () => Promise<unknown>, categories: string) {
  // Never detached: that would end the slowness which other sessions have asked for.
  const devtools = await page.context().newCDPSession(page)
  const events: TraceEvent[] = []
  devtools.on('Tracing.dataCollected', ({value}) => events.push(...(value as unknown as TraceEvent[])))
  await devtools.send('Tracing.start', {categories, transferMode: 'ReportEvents'})
  await action()
  const isComplete = new Promise(resolve => devtools.once('Tracing.tracingComplete', resolve))
  await devtools.send('Tracing.end')
  await isComplete
  const main = events.filter(({name, args}) => name === 'thread_name' && args.name === 'CrRendererMain')
  return events.filter(({pid, tid}) => main.some(thread => thread.pid === pid && thread.tid === tid))
}
