import {writeFileSync} from 'node:fs'
import {type Browser, type CDPSession, chromium, type Locator} from '@playwright/test'
import {buildProgram} from '../e2e/buildProgram'
import {connect} from '../e2e/connect'
import {findBrowser} from '../e2e/findBrowser'
import {serveFolder} from '../e2e/serveFolder'
import {signIn} from '../e2e/signIn'
import {type SchoolServer, startSchoolServer} from '../school-server/SchoolServer'
import {jobs} from './jobs'
import {largeSchoolJobs} from './largeSchoolJobs'
import {workDuring} from './processorWork'
import {slowDown} from './slowDown'

/** At the edge of a village: 300 kbit/s down, 150 up, and 400 ms until an answer begins. */
const network = {offline: false, latency: 400, downloadThroughput: 37_500, uploadThroughput: 18_750}

/**
 * The ten things that people do most, in a school of 6,000, on a very slow processor and a bad network, by somebody who
 * did them before: how long each step takes until it shows what it was done for, and what it waits for.
 * `dist/jobs.txt` names the requests, with their beginning and length.
 *
 * `npm run bench -- jobs large` measures what only so large a school makes slow. A further word chooses among the jobs.
 */
export async function benchJobs(kind = '', wanted = '') {
  const chosen = Object.entries(kind === 'large' ? largeSchoolJobs : jobs)
  const program = await serveFolder(await buildProgram(), {isFrugal: true})
  const school = await startSchoolServer({scale: 10})
  const browser = await chromium.launch(findBrowser())
  const results: {[step: string]: object} = {}
  const requests: string[] = []
  for (const [name, {who, run}] of chosen.filter(([name]) => name.includes(wanted))) {
    const {page, slowDown, measure} = await open(browser, program.url, school, who)
    // The browser keeps the files that the first run has fetched.
    await run(page, async (_, act, until) => void (await measure(act, until)), school)
    await slowDown()
    const measureStep = async (step: string, act: () => Promise<unknown>, until: Locator) => {
      const {figures, exchanges} = await measure(act, until)
      results[`${name}: ${step}`] = figures
      requests.push(`\n${name}: ${step}`, ...exchanges.map(describe))
    }
    await run(page, measureStep, school)
    await page.context().close()
  }
  writeFileSync('dist/jobs.txt', requests.join('\n'))
  await browser.close()
  await school.close()
  program.close()
  return results
}

interface Exchange {
  readonly name: string
  /** In seconds. */
  readonly start: number
  end?: number
  bytes: number
}

async function open(browser: Browser, baseURL: string, school: SchoolServer, phone: string) {
  const context = await browser.newContext({
    baseURL,
    locale: 'en',
    timezoneId: 'Asia/Damascus',
    viewport: {width: 412, height: 892},
    hasTouch: true,
    permissions: ['geolocation'],
    geolocation: {latitude: 33.5, longitude: 36.3},
  })
  const page = await context.newPage()
  page.setDefaultTimeout(60_000)
  await connect(page, school)
  await signIn(page, school, phone)
  const devtools = await context.newCDPSession(page)
  const begun = await listen(devtools)
  return {
    page,
    async slowDown() {
      await slowDown(page, 5)
      await devtools.send('Network.emulateNetworkConditions', network)
    },
    async measure(act: () => Promise<unknown>, until: Locator) {
      begun.clear()
      let time = 0
      let exchanges: readonly Exchange[] = []
      const work = await workDuring(page, async () => {
        const start = performance.now()
        await act()
        await until.first().waitFor()
        time = performance.now() - start
        exchanges = [...begun.values()].map(exchange => ({...exchange}))
        // People look at a page that they have opened.
        await page.waitForTimeout(1500)
      })
      const figures = {
        ms: Math.round(time),
        requests: exchanges.length,
        'one after another': longestChain(exchanges),
        KB: Math.round(exchanges.reduce((sum, {bytes}) => sum + bytes, 0) / 1024),
        // The processor has been slowed down already.
        'work over 50 ms': work
          .filter(time => time > 50)
          .map(Math.round)
          .join(' '),
      }
      return {figures, exchanges}
    },
  }
}

/** What goes over the network from now on, by the browser's ids. */
async function listen(devtools: CDPSession): Promise<Map<string, Exchange>> {
  const begun = new Map<string, Exchange>()
  devtools.on('Network.requestWillBeSent', ({requestId, request: {url, postData}, timestamp: start}) => {
    // The event stream stays open.
    if (!/^http.*(?<!stream)$/.test(url)) return
    const operation = postData?.match(/"operationName":"(\w+)".*"variables":(.*)\}/s)
    const name = operation ? `${operation[1]} ${operation[2]}` : new URL(url).pathname
    begun.set(requestId, {name, start, bytes: 0})
  })
  devtools.on('Network.requestServedFromCache', ({requestId}) => begun.delete(requestId))
  devtools.on('Network.responseReceived', ({requestId, response}) => {
    if (response.fromDiskCache) begun.delete(requestId)
  })
  devtools.on('Network.loadingFinished', ({requestId, timestamp, encodedDataLength}) => {
    const exchange = begun.get(requestId)
    if (exchange) Object.assign(exchange, {end: timestamp, bytes: encodedDataLength})
  })
  // Otherwise the page is held up while a copy of each answer is read for the developer tools.
  await devtools.send('Network.enable', {maxTotalBufferSize: 0, maxResourceBufferSize: 0})
  return begun
}

/** How many of them began only when another had ended. */
function longestChain(exchanges: readonly Exchange[]): number {
  const depths = new Map<Exchange, number>()
  for (const exchange of exchanges.toSorted((one, other) => one.start - other.start)) {
    const before = [...depths].filter(([{end}]) => end !== undefined && end <= exchange.start)
    depths.set(exchange, Math.max(0, ...before.map(([, depth]) => depth)) + 1)
  }
  return Math.max(0, ...depths.values())
}

function describe({name, start, end, bytes}: Exchange, _: number, [first]: readonly Exchange[]): string {
  const ms = (from: number, to: number) => String(Math.round((to - from) * 1000)).padStart(6)
  const length = end === undefined ? '     …' : ms(start, end)
  return `${ms(first!.start, start)} ${length} ms ${(bytes / 1024).toFixed(1).padStart(6)} KB  ${name.slice(0, 150)}`
}
