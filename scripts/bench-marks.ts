import {chromium, type Page} from '@playwright/test'
import {buildProgram} from '../e2e/buildProgram'
import {connect} from '../e2e/connect'
import {findBrowser} from '../e2e/findBrowser'
import {serveFolder} from '../e2e/serveFolder'
import {signIn} from '../e2e/signIn'
import {startSchoolServer} from '../school-server/SchoolServer'
import {TestClient} from '../school-server/testClient'
import {longestWork} from './processorWork'
import {slowDown} from './slowDown'

const owner = '0911000001'
const students = 60
/** The least of so many counts: other programs on the machine only ever add to it. */
const runs = 5

/** Types marks for a class of 60 on a slow processor. Target: a digit shows within 50 ms. */
export async function benchMarks() {
  const program = await serveFolder(await buildProgram())
  const school = await startSchoolServer()
  const browser = await chromium.launch(findBrowser())
  const page = await browser.newPage({
    baseURL: program.url,
    locale: 'ar',
    viewport: {width: 412, height: 892},
  })
  await connect(page, school)
  await fillFirstSection(await TestClient.signIn(school, owner))
  await signIn(page, school, owner)
  await openMarks(page)

  const fields = page.getByPlaceholder('—')
  const least = async (measure: () => Promise<number>) => {
    const figures: number[] = []
    for (let run = 0; run < runs; run++) {
      await fields.nth(5 + run).focus()
      await page.waitForTimeout(500)
      figures.push(await measure())
    }
    return Math.min(...figures)
  }
  const typing = await least(() => longestWork(page, () => press(page, '1')))
  const goingOn = await least(() => longestWork(page, () => press(page, 'Enter')))
  await slowDown(page)
  const shown = await least(() => timeToShow(page, '1'))
  const count = await fields.count()
  await browser.close()
  await school.close()
  program.close()
  return {
    students: count,
    'digit typed to shown (ms)': shown,
    'longest work on a digit (ms)': typing,
    'longest work on going to the next field (ms)': goingOn,
  }
}

async function press(page: Page, key: string) {
  await page.keyboard.press(key)
  await page.waitForTimeout(400)
}

/** From the key to the frame that shows it. */
async function timeToShow(page: Page, key: string): Promise<number> {
  await page.evaluate(() => {
    const watched = globalThis as unknown as {shown?: Promise<number>}
    watched.shown = new Promise(resolve =>
      document.addEventListener(
        'keydown',
        ({timeStamp}) =>
          requestAnimationFrame(() => setTimeout(() => resolve(performance.now() - timeStamp))),
        {capture: true, once: true},
      ),
    )
  })
  await page.keyboard.press(key)
  return Math.round(await page.evaluate(() => (globalThis as unknown as {shown: Promise<number>}).shown))
}

async function fillFirstSection(client: TestClient) {
  const {gradeList, academicYearList} = await client.ask(
    '{gradeList(input: {}) {items {id name}} academicYearList(input: {}) {items {id is_current}}}',
  )
  const {id: grade_id} = gradeList.items.find(({name}: {name: string}) => name === 'الصف الأول')
  const {id: academic_year_id} = academicYearList.items.find((year: {is_current: boolean}) => year.is_current)
  const {sectionList} = await client.ask(
    'query ($input: SectionListInput!) {sectionList(input: $input) {items {id name}}}',
    {input: {filter: {grade_id, academic_year_id}}},
  )
  const {id: section_id} = sectionList.items.find(({name}: {name: string}) => name === 'أ')
  const {studentList} = await client.ask(
    'query ($input: StudentListInput!) {studentList(input: $input) {total}}',
    {input: {filter: {section_id}}},
  )
  for (let number = studentList.total; number < students; number++) {
    const input = {first_name: 'طالب', last_name: `${number}`, section_id}
    await client.ask('mutation ($input: StudentEnrollInput!) {studentEnroll(input: $input) {student {id}}}', {
      input,
    })
  }
}

async function openMarks(page: Page) {
  await page.goto('/supervisor/grade-entry')
  const button = (name: string | RegExp) => page.getByRole('button', {name})
  const inSheet = (name: string | RegExp) => page.getByRole('dialog').getByRole('button', {name})
  await button('اختر الشعبة').click()
  await inSheet(/^الصف الأول /).click()
  await inSheet(/^أ( |$)/).click()
  await inSheet(/^الرياضيات/).click()
  await button(/^اختر التقييم/).click()
  await inSheet(/المذاكرة/).click()
  const last = page.getByPlaceholder('—').nth(students - 1)
  await last.waitFor()
}
