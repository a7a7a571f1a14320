import {chromium, type Locator, type Page} from '@playwright/test'
import {buildProgram} from '../e2e/buildProgram'
import {connect} from '../e2e/connect'
import {findBrowser} from '../e2e/findBrowser'
import {serveFolder} from '../e2e/serveFolder'
import {signIn} from '../e2e/signIn'
import {startSchoolServer} from '../school-server/SchoolServer'
import {longestWork} from './processorWork'
import {slowDown} from './slowDown'

const latency = 150
/** The least of so many counts: other programs on the machine only ever add to it. */
const runs = 5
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

  const longest = new Map<string, number>()
  for (let run = 0; run < runs; run++) {
    const page = await open()
    await signIn(page, school, owner)
    await page.goto('/')
    await figure(page).waitFor()
    await page.waitForTimeout(1500)
    for (const [name, action] of await actionsOn(page)) {
      const work = await longestWork(page, action)
      longest.set(name, Math.min(work, longest.get(name) ?? work))
    }
    await page.close()
  }

  await browser.close()
  await school.close()
  program.close()
  return {
    'code typed to figures (ms)': figures,
    ...Object.fromEntries([...longest].map(([name, work]) => [`longest work ${name} (ms)`, work])),
  }
}

const figure = (page: Page) => page.getByRole('button', {name: /^أقساط باقية: \d/})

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

/** Each tab is drawn when it is first opened; from then on it is only shown. */
async function actionsOn(page: Page) {
  const tabs = await Promise.all(
    ['الخدمات', 'التقويم', 'الرئيسية'].map(name => middleOf(page.getByRole('tab', {name}))),
  )
  const [settings, calendar, home] = tabs.map(place => () => tap(page, place)) as [Tap, Tap, Tap]
  return [
    ['scrolling', () => scrollThrough(page)],
    ['opening the settings', settings],
    ['opening the calendar', calendar],
    ['coming home', home],
    ['turning to the settings', settings],
    ['turning to the calendar', calendar],
  ] as const
}

type Tap = () => Promise<void>

async function scrollThrough(page: Page) {
  await page.mouse.move(200, 500)
  for (const step of [...Array(20).fill(90), ...Array(20).fill(-90)]) {
    await page.mouse.wheel(0, step)
    await page.waitForTimeout(30)
  }
}

/** Taps as a finger does. Looking for the button now would itself hold up the page. */
async function tap(page: Page, place: Place) {
  const devtools = await page.context().newCDPSession(page)
  await devtools.send('Input.dispatchTouchEvent', {type: 'touchStart', touchPoints: [place]})
  await page.waitForTimeout(80)
  await devtools.send('Input.dispatchTouchEvent', {type: 'touchEnd', touchPoints: []})
  await page.waitForTimeout(700)
  await devtools.detach()
}

interface Place {
  readonly x: number
  readonly y: number
}

async function middleOf(tab: Locator): Promise<Place> {
  const {x, y, width, height} = (await tab.boundingBox())!
  return {x: x + width / 2, y: y + height / 2}
}
