import {existsSync, readFileSync, writeFileSync} from 'node:fs'
import path from 'node:path'
import {type Browser, chromium, type Page} from '@playwright/test'
import {findBrowser} from '../e2e/findBrowser'
import {serveFolder} from '../e2e/serveFolder'
import {signIn} from '../e2e/signIn'
import {startSchoolServer} from '../school-server/SchoolServer'
import {exportForBrowsers} from './exportForBrowsers'
import type {Transfers} from './transfers-page/main'

const MB = 1024 * 1024
const rounds = 3
/** In bytes a second: 100 Mbit/s, as good a line as a school has. Without a limit, only memory would be copied. */
const line = 12_500_000

const ways = ['upload', 'bareUpload', 'download', 'bareDownload'] as const
type Way = (typeof ways)[number]

/**
 * A 50 MB video up and down, beside a bare transfer of the same bytes (target: 0.8 or more of its speed), and how
 * much memory the program holds for files of two sizes (target: at most 64 MB, however large the file is).
 */
export async function benchFiles() {
  const folder = path.join('dist', 'transfers-page')
  await exportForBrowsers(folder, 'scripts/transfers-page/main.ts')
  const program = await serveFolder(folder)
  const school = await startSchoolServer()
  const browser = await chromium.launch(findBrowser())
  const page = await browser.newPage({baseURL: program.url})
  await page.addInitScript(apiUrl => Object.assign(globalThis, {SCHOOL_SETTINGS: {apiUrl}}), school.url)
  await signIn(page, school, '0911000001')

  const memory = {upload: [] as number[], download: [] as number[]}
  for (const size of [50 * MB, 100 * MB]) {
    await prepare(page, size)
    for (const way of ['upload', 'download'] as const) {
      memory[way].push(await memoryTaken(browser, page, () => measure(page, way)))
    }
  }

  await prepare(page, 50 * MB)
  const devtools = await page.context().newCDPSession(page)
  await devtools.send('Network.emulateNetworkConditions', {
    offline: false,
    latency: 20,
    downloadThroughput: line,
    uploadThroughput: line,
  })
  const times: {[way in Way]: number[]} = {upload: [], bareUpload: [], download: [], bareDownload: []}
  // In turns, so that other work of the machine slows all of them alike.
  for (let round = 0; round < rounds; round++) {
    for (const way of ways) times[way].push(await measure(page, way))
  }
  await browser.close()
  await school.close()
  program.close()

  const describe = (way: 'upload' | 'download', bareWay: 'bareUpload' | 'bareDownload') => {
    const [own, bare] = [median(times[way]), median(times[bareWay])]
    const [smaller, larger] = memory[way]
    return {
      'bare (ms)': Math.round(bare),
      'program (ms)': Math.round(own),
      speed: Number((bare / own).toFixed(2)),
      'memory for 50 MB': smaller,
      'memory for 100 MB': larger,
    }
  }
  return {upload: describe('upload', 'bareUpload'), download: describe('download', 'bareDownload')}
}

type Window = {prepareTransfers: (size: number) => Promise<Transfers>; transfers: Transfers}

async function prepare(page: Page, size: number) {
  await page.goto('/')
  await page.evaluate(async size => {
    const window = globalThis as unknown as Window
    window.transfers = await window.prepareTransfers(size)
  }, size)
}

const measure = (page: Page, way: Way) =>
  page.evaluate(async way => {
    const {transfers} = globalThis as unknown as Window
    const start = performance.now()
    await transfers[way]()
    const time = performance.now() - start
    await transfers.forget()
    return time
  }, way)

/** The megabytes by which the page's process grows at most. Only Linux tells. */
async function memoryTaken(browser: Browser, page: Page, run: () => Promise<unknown>) {
  const devtools = await browser.newBrowserCDPSession()
  const {processInfo} = await devtools.send('SystemInfo.getProcessInfo')
  const place = processInfo.map(({id}) => `/proc/${id}`)
  const pages = place.filter((_, index) => processInfo[index]!.type === 'renderer')
  if (!pages.every(page => existsSync(`${page}/clear_refs`))) return Number.NaN
  const read = (name: string) =>
    Math.max(
      ...pages.map(page => Number(readFileSync(`${page}/status`, 'utf8').match(`${name}:\\s+(\\d+)`)?.[1])),
    )
  // Memory that only waits to be cleared does not count: a bare download leaves as much of it.
  const pageTools = await page.context().newCDPSession(page)
  const clear = () => pageTools.send('HeapProfiler.collectGarbage')
  await clear()
  for (const page of pages) writeFileSync(`${page}/clear_refs`, '5')
  const before = read('VmRSS')
  const clearing = setInterval(() => clear().catch(() => {}), 100)
  await run()
  clearInterval(clearing)
  return Math.round((read('VmHWM') - before) / 1024)
}

const median = (values: readonly number[]) =>
  [...values].sort((a, b) => a - b)[Math.floor(values.length / 2)]!
