import {chromium, type Page} from '@playwright/test'
import {buildProgram} from '../e2e/buildProgram'
import {connect} from '../e2e/connect'
import {findBrowser} from '../e2e/findBrowser'
import {serveFolder} from '../e2e/serveFolder'
import {signIn} from '../e2e/signIn'
import {startSchoolServer} from '../school-server/SchoolServer'
import {longestWork} from './processorWork'

/** The least of so many counts: other programs on the machine only ever add to it. */
const runs = 4

/**
 * The list that is opened fifty times a day, in a school of 6,000 on a slow processor: how long one piece of work
 * holds up the page while somebody scrolls through it, types a name, and looks at a student. Target: 50 ms.
 */
export async function benchStudents() {
  const program = await serveFolder(await buildProgram())
  const school = await startSchoolServer({scale: 10})
  const browser = await chromium.launch(findBrowser())
  const longest = new Map<string, number>()
  for (let run = 0; run < runs; run++) {
    const page = await browser.newPage({
      baseURL: program.url,
      locale: 'ar',
      viewport: {width: 412, height: 892},
    })
    await connect(page, school)
    await signIn(page, school, '0911000001')
    await page.goto('/supervisor/students')
    await student(page).waitFor()
    // Finding the field would itself hold up the page.
    await page.getByPlaceholder('ابحث عن طالب').focus()
    await page.waitForTimeout(1000)
    for (const [name, action] of actionsOn(page)) {
      const work = await longestWork(page, action)
      longest.set(name, Math.min(work, longest.get(name) ?? work))
    }
    await page.close()
  }
  await browser.close()
  await school.close()
  program.close()
  return Object.fromEntries([...longest].map(([name, work]) => [`longest work ${name} (ms)`, work]))
}

const student = (page: Page) => page.getByRole('button', {name: /\d{5}/}).first()

const actionsOn = (page: Page) =>
  [
    ['scrolling while more come', () => scrollDown(page)],
    ['typing while others load', () => typeName(page)],
  ] as const

async function scrollDown(page: Page) {
  await page.mouse.move(200, 500)
  for (let step = 0; step < 100; step++) {
    await page.mouse.wheel(0, 150)
    await page.waitForTimeout(30)
  }
}

async function typeName(page: Page) {
  for (const letter of 'المصري أسيل') {
    await page.keyboard.type(letter)
    // Slow enough for a search to begin now and then.
    await page.waitForTimeout(letter === ' ' ? 500 : 150)
  }
  await page.waitForTimeout(1000)
}
