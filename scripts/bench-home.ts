import {chromium, type Locator, type Page} from '@playwright/test'
import {buildProgram} from '../e2e/buildProgram'
import {connect} from '../e2e/connect'
import {findBrowser} from '../e2e/findBrowser'
import {serveFolder} from '../e2e/serveFolder'
import {signIn} from '../e2e/signIn'
import {startSchoolServer} from '../school-server/SchoolServer'

const slowdown = 4
const latency = 150
const owner = '0911000001'

/**
 * The owner's home on a slow processor: how long its figures take after the code was typed, on a network where
 * each answer takes its time, and how smoothly it scrolls and turns its tabs. Target: no frame over 50 ms.
 */
export async function benchHome() {
  const program = await serveFolder(await buildProgram())
  const school = await startSchoolServer()
  const browser = await chromium.launch(findBrowser())
  const open = async () => {
    const context = await browser.newContext({
      baseURL: program.url,
      locale: 'ar',
      viewport: {width: 412, height: 892},
      hasTouch: true,
    })
    const page = await context.newPage()
    await connect(page, school)
    return page
  }

  const signingIn = await open()
  const figures = await timeToFigures(signingIn)
  await signingIn.close()

  const page = await open()
  await signIn(page, school, owner)
  await page.goto('/')
  await figure(page).waitFor()
  await page.waitForTimeout(1500)
  const tabs = await Promise.all(
    ['الإعدادات', 'التقويم', 'الرئيسية'].map(name => middleOf(page.getByRole('tab', {name}))),
  )
  const scrolling = await longestWork(page, () => scrollThrough(page))
  // Each tab is drawn when it is first opened; from then on it is only shown.
  const openingTabs = await longestWork(page, () => turnTabs(page, tabs), 1)
  const turningTabs = await longestWork(page, () => turnTabs(page, tabs))

  await browser.close()
  await school.close()
  program.close()
  return {
    'code typed to figures (ms)': figures,
    'longest work scrolling (ms)': scrolling,
    'longest work opening tabs (ms)': openingTabs,
    'longest work turning tabs (ms)': turningTabs,
  }
}

const figure = (page: Page) => page.getByRole('button', {name: /^أقساط معلّقة: \d/})

async function slowDown(page: Page) {
  const devtools = await page.context().newCDPSession(page)
  await devtools.send('Emulation.setCPUThrottlingRate', {rate: slowdown})
  return devtools
}

async function timeToFigures(page: Page) {
  await page.goto('/login')
  await page.getByLabel('رقم الهاتف').fill(owner)
  await page.getByRole('button', {name: 'إرسال الرمز'}).click()
  const code = page.getByLabel('أدخل الرمز')
  await code.pressSequentially('12345')
  const devtools = await slowDown(page)
  await devtools.send('Network.enable')
  await devtools.send('Network.emulateNetworkConditions', {
    offline: false,
    latency,
    downloadThroughput: -1,
    uploadThroughput: -1,
  })
  const start = Date.now()
  await code.press('6')
  await figure(page).waitFor()
  return Date.now() - start
}

interface TraceEvent {
  readonly name: string
  readonly pid: number
  readonly tid: number
  readonly args: {readonly name?: string}
  /** Microseconds that the processor spent on it, however busy the machine is otherwise. */
  readonly tdur?: number
}

/** The longest that the page is held up by one piece of work, on the slow processor; the least of five times. */
async function longestWork(page: Page, action: () => Promise<unknown>, times = 5) {
  const devtools = await page.context().newCDPSession(page)
  const events: TraceEvent[] = []
  devtools.on('Tracing.dataCollected', ({value}) => events.push(...(value as unknown as TraceEvent[])))
  const longest: number[] = []
  for (let time = 0; time < times; time++) {
    events.length = 0
    await devtools.send('Tracing.start', {categories: 'toplevel', transferMode: 'ReportEvents'})
    await action()
    const isComplete = new Promise(resolve => devtools.once('Tracing.tracingComplete', resolve))
    await devtools.send('Tracing.end')
    await isComplete
    const main = events.filter(({name, args}) => name === 'thread_name' && args.name === 'CrRendererMain')
    const work = events.filter(({pid, tid}) => main.some(thread => thread.pid === pid && thread.tid === tid))
    longest.push((Math.max(...work.map(({tdur = 0}) => tdur)) / 1000) * slowdown)
  }
  await devtools.detach()
  return Math.round(Math.min(...longest))
}

async function scrollThrough(page: Page) {
  await page.mouse.move(200, 500)
  for (const step of [...Array(20).fill(90), ...Array(20).fill(-90)]) {
    await page.mouse.wheel(0, step)
    await page.waitForTimeout(30)
  }
}

/** With bare clicks: finding out what to click on would itself hold up the page. */
async function turnTabs(page: Page, places: readonly Place[]) {
  for (const {x, y} of places) {
    await page.mouse.click(x, y)
    await page.waitForTimeout(700)
  }
}

interface Place {
  readonly x: number
  readonly y: number
}

async function middleOf(tab: Locator): Promise<Place> {
  const {x, y, width, height} = (await tab.boundingBox())!
  return {x: x + width / 2, y: y + height / 2}
}
