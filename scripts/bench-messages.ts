import {type Browser, chromium, type Page} from '@playwright/test'
import {buildProgram} from '../e2e/buildProgram'
import {connect} from '../e2e/connect'
import {findBrowser} from '../e2e/findBrowser'
import {serveFolder} from '../e2e/serveFolder'
import {signIn} from '../e2e/signIn'
import {type SchoolServer, startSchoolServer} from '../school-server/SchoolServer'
import {workPerFrame} from './processorWork'
import {scroll, swipe} from './scroll'
import {scrollBareRows} from './scrollBareRows'

/**
 * A thread of 2,000 messages on a slow processor: read back to its beginning, which comes page by page, and down
 * again. Target: no frame takes longer than 50 ms. And how long a message takes from one window to another; target:
 * half a second.
 */
export async function benchMessages() {
  const program = await serveFolder(await buildProgram())
  const school = await startSchoolServer()
  await school.control('writeForYears', {count: 2000})
  const browser = await chromium.launch(findBrowser())
  const [page, other] = await Promise.all([
    openThread(browser, program.url, school, '0911000001', /سامر الحلبي/),
    openThread(browser, program.url, school, '0911000002', /هدى الخطيب/),
  ])

  const times: number[] = []
  for (let number = 0; number < 5; number++) {
    await page.getByRole('textbox').fill(`Message ${number}`)
    const seen = other.getByRole('main').getByText(`Message ${number}`).last().waitFor()
    const start = performance.now()
    await page.keyboard.press('Enter')
    await seen
    times.push(Math.round(performance.now() - start))
  }
  await other.close()
  await untilTidied(page)

  const bare = await scrollBareRows(browser)
  const byFinger = await swipe(page, 'down')
  const asItComes = await scroll(page, -3000)
  await page.mouse.move(200, 400)
  const whileItComes = await workPerFrame(page, () => readBack(page))
  const reading = await scroll(page, 800)
  const results = {
    'bare rows (3000 px/s)': bare,
    'up with a finger, as it comes': byFinger,
    'up with a wheel, as it comes (3000 px/s)': asItComes,
    'all there, reading (800 px/s)': reading,
    'all there, flinging (10000 px/s)': await scroll(page, 10000),
    'all there, back (3000 px/s)': await scroll(page, -3000),
    'all there, with a finger': await swipe(page, 'up'),
    'work for a frame while it comes': whileItComes,
    'work for a frame while flinging': await workPerFrame(page, () => fling(page)),
    'to the other window': {'median (ms)': times.sort((a, b) => a - b)[2], 'longest (ms)': times.at(-1)},
  }
  await browser.close()
  await school.close()
  program.close()
  return results
}

/** Half a minute after any page was opened, the browser clears its memory; on a slow processor that takes a frame. */
const untilTidied = (page: Page) =>
  page.waitForFunction(() => performance.now() > 32_000, undefined, {timeout: 60_000})

/** To the beginning of the thread, where the sample school has two messages. */
async function readBack(page: Page) {
  while (!(await page.getByText(/^3:/).isVisible())) {
    await page.mouse.wheel(0, -1000)
    await page.waitForTimeout(20)
  }
}

async function fling(page: Page) {
  for (const way of [1, -1, 1, -1]) {
    for (let step = 0; step < 20; step++) {
      await page.mouse.wheel(0, way * 400)
      await page.waitForTimeout(20)
    }
  }
}

async function openThread(
  browser: Browser,
  baseURL: string,
  school: SchoolServer,
  phone: string,
  colleague: RegExp,
) {
  const page = await browser.newPage({baseURL, viewport: {width: 412, height: 892}, locale: 'ar'})
  await connect(page, school)
  await signIn(page, school, phone)
  await page.goto('/supervisor/messages')
  await page.getByRole('radio', {name: /^الكادر/}).click()
  await page.getByRole('main').getByRole('button', {name: colleague}).click()
  // Not the last one: the list of conversations shows it before the thread is there.
  await page
    .getByRole('main')
    .getByText(/^1999:/)
    .waitFor()
  return page
}
