import {chromium, type Page} from '@playwright/test'
import {buildProgram} from '../e2e/buildProgram'
import {connect} from '../e2e/connect'
import {findBrowser} from '../e2e/findBrowser'
import {serveFolder} from '../e2e/serveFolder'
import {signIn} from '../e2e/signIn'
import {type SchoolServer, startSchoolServer} from '../school-server/SchoolServer'
import {TestClient} from '../school-server/testClient'
import {longestWork} from './processorWork'

const driver = '0911000004'
const children = 40
/** The least of so many counts: other programs on the machine only ever add to it. */
const runs = 3

/** A trip with forty children on a slow processor. Target: no work over 100 ms, so that a tap is answered at once. */
export async function benchTrip() {
  const program = await serveFolder(await buildProgram())
  const school = await startSchoolServer()
  await fillBus(school)
  const browser = await chromium.launch(findBrowser())
  // The phone that began the trip records it.
  const phone = await browser.newContext({
    baseURL: program.url,
    locale: 'en',
    viewport: {width: 412, height: 892},
    hasTouch: true,
    permissions: ['geolocation'],
    geolocation: {latitude: 33.5, longitude: 36.3},
  })
  const longest = new Map<string, number>()
  for (let run = 0; run < runs; run++) {
    const page = await phone.newPage()
    await connect(page, school)
    await signIn(page, school, driver)
    await openTrip(page)
    const board = page.getByRole('button', {name: /^Boarded/}).first()
    const actions: readonly (readonly [string, () => Promise<unknown>])[] = [
      ['as the bus moves', () => phone.setGeolocation({latitude: 33.5005 + run / 1000, longitude: 36.3})],
      ['as a child gets on', () => board.click()],
      ['while the list scrolls', () => page.mouse.wheel(0, 2000)],
    ]
    for (const [name, action] of actions) {
      const work = await longestWork(page, async () => {
        await action()
        // Browsers take their time to say that they have moved.
        await page.waitForTimeout(10_000)
      })
      longest.set(name, Math.min(work, longest.get(name) ?? work))
    }
    await page.close()
  }
  await browser.close()
  await school.close()
  program.close()
  return Object.fromEntries([...longest].map(([name, work]) => [`longest work ${name} (ms)`, work]))
}

/** As many children as fit on the largest bus. */
async function fillBus(school: SchoolServer) {
  const owner = await TestClient.signIn(school, '0911000001')
  const {busTripTemplateList, studentList} = await owner.ask(
    `{
      busTripTemplateList(bus_id: "bus-1") {id students_count}
      studentList(input: {filter: {bus_enrolled: true}, limit: 200}) {items {user_id}}
    }`,
  )
  const [{id: template_id, students_count}] = busTripTemplateList
  const newcomers = studentList.items.slice(-(children - students_count))
  for (const {user_id: student_user_id} of newcomers) {
    await owner.ask(
      'mutation ($input: BusTemplateStudentAssignInput!) {busTemplateStudentAssign(input: $input) {id}}',
      {input: {template_id, student_user_id}},
    )
  }
}

async function openTrip(page: Page) {
  await page.goto('/supervisor/transport-trip')
  const end = page.getByRole('button', {name: 'End Trip'})
  const bus = page.getByRole('button', {name: /^حافلة 1/})
  await end.or(bus).waitFor()
  if (await bus.isVisible()) await bus.click()
  const start = page.getByRole('button', {name: 'Start Trip'})
  await end.or(start).waitFor()
  if (await start.isVisible()) {
    await start.click()
    await page.getByRole('button', {name: 'Confirm the bus location and start the trip'}).click()
    await end.waitFor()
  }
  await page.waitForTimeout(3000)
}
