import type {Locator, Page} from '@playwright/test'
import {TestClient} from '../school-server/testClient'
import {button} from './button'
import {connect} from './connect'
import {moveToOtherSection} from './moveToOtherSection'
import {signIn as signInPage} from './signIn'
import {expect, test} from './test'

const teacher = '0911000003'

test.use({locale: 'en'})

/** The teacher's second section: nobody has marked it today. */
async function openClass(page: Page) {
  await page.goto('/supervisor/attendance/batch')
  await button(page, 'Select section').click()
  const sheet = page.getByRole('dialog')
  await button(sheet, /الصف الثاني/).click()
  await button(sheet, /^أ/).click()
  await expect(rows(page).first()).toBeVisible()
}

const rows = (page: Page) => page.getByRole('main').getByRole('radiogroup')

const letter = (row: Locator, name: string) => row.getByRole('radio', {name, exact: true})

test('a class is marked with a few taps, also when the network goes in the middle', async ({
  page,
  signIn,
  context,
}) => {
  await signIn(teacher)
  await openClass(page)
  // The students stand as in the list on paper.
  const names = await rows(page).evaluateAll(all => all.map(row => row.getAttribute('aria-label')!))
  expect(names).toEqual(names.toSorted((one, other) => one.localeCompare(other, 'ar')))
  await letter(rows(page).nth(1), 'Absent, unexcused').click()
  await letter(rows(page).nth(3), 'Late').press(' ')
  await button(page, 'All others present').click()
  await context.setOffline(true)
  await button(page, 'Submit Attendance').click()
  await button(page, 'Submit').click()
  await expect(page.getByRole('alert')).toBeVisible()
  await context.setOffline(false)
  await page.goBack()
  await expect(page.getByRole('dialog')).toContainText('Leave without saving?')
  await button(page, 'Cancel').click()
  await button(page, 'Submit Attendance').click()
  await button(page, 'Submit').click()
  await expect(page.getByText('Attendance submitted successfully')).toBeVisible()

  await openClass(page)
  await expect(page.getByText('Attendance already recorded for this date')).toBeVisible()
  await expect(letter(rows(page).nth(1), 'Absent, unexcused')).toBeChecked()
  await expect(letter(rows(page).nth(3), 'Late')).toBeChecked()
  await expect(letter(rows(page).nth(0), 'Present')).toBeChecked()
})

test('marks that were not sent outlast the program, and a colleague’s hold against “all others”', async ({
  page,
  signIn,
  school,
}) => {
  await signIn(teacher)
  await openClass(page)
  await letter(rows(page).nth(1), 'Absent, unexcused').click()
  await button(page, 'All others present').click()

  const colleague = await TestClient.signIn(school, '0911000001')
  const {studentList} = await colleague.ask(`{
    studentList(input: {filter: {search: "10079"}, limit: 1}) {items {user_id section_id user {first_name last_name}}}
  }`)
  const [{user_id, section_id, user}] = studentList.items
  const late = letter(rows(page).and(page.getByLabel(`${user.first_name} ${user.last_name}`)), 'Late')
  const date = new Date().toLocaleDateString('sv', {timeZone: 'Asia/Damascus'})
  const place = await late.boundingBox()
  await colleague.ask(`mutation {
    attendanceBatchRecord(input: {
      section_id: "${section_id}", date: "${date}", records: [{student_user_id: "${user_id}", status: LATE}]
    }) {id}
  }`)
  await expect(late).toBeChecked()
  expect(await late.boundingBox(), 'nothing moves under the finger').toEqual(place)

  await page.reload()
  await expect(page.getByText('Your unsaved changes have been restored')).toBeVisible()
  await expect(letter(rows(page).nth(1), 'Absent, unexcused')).toBeChecked()
  await button(page, 'Submit Attendance').click()
  await button(page, 'Submit').click()
  await expect(page.getByText('Attendance submitted successfully')).toBeVisible()
  await expect(late).toBeChecked()
  await page.reload()
  await expect(button(page, 'Select section')).toBeVisible()
})

test('whoever has sent a class from another device reads that where it was begun', async ({
  page,
  browser,
  signIn,
  school,
}) => {
  await signIn(teacher)
  await openClass(page)
  await letter(rows(page).first(), 'Absent, unexcused').click()
  const place = await rows(page).nth(3).boundingBox()
  await school.control('tellStaff', {category: 'ACCOUNT'})
  await page.getByRole('alert').getByRole('button').click()
  await expect(page).toHaveURL('/profile')

  const other = await browser.newPage({locale: 'en', baseURL: process.env.PROGRAM_URL!})
  await connect(other, school)
  await signInPage(other, school, teacher)
  await openClass(other)
  await button(other, 'All others present').click()
  await button(other, 'Submit Attendance').click()
  await button(other, 'Submit').click()
  await expect(other.getByText('Attendance submitted successfully')).toBeVisible()
  await page.context().setOffline(true)
  await page.goBack()
  await expect(page.getByText('Check your internet connection')).toBeVisible()
  expect(await rows(page).nth(3).boundingBox(), 'nothing moves under the finger').toEqual(place)
  await page.context().setOffline(false)
  await expect(page.getByText(/^Recorded: /)).toBeVisible()
})

test('a class that could not be sent waits for its teacher, also on the next day', async ({
  page,
  signIn,
  school,
}) => {
  await signIn(teacher)
  await page.goto('/supervisor/home')
  await openClass(page)
  const late = letter(rows(page).nth(1), 'Late')
  await late.click()
  await school.control('addFault', {on: 'AttendanceBatchRecord', times: 1, status: 503})
  await button(page, 'Submit Attendance').click()
  await button(page, 'Submit').click()
  await expect(page.getByRole('alert')).toBeVisible()
  await page.goBack()
  await expect(page.getByRole('dialog')).toContainText('It stays on this device')
  await button(page, 'Keep and leave').click()
  await expect(rows(page)).toHaveCount(0)

  await page.goto('/supervisor/attendance/batch')
  await expect(late).toBeChecked()
  await button(page, /الصف الثاني/).click()
  await button(page.getByRole('dialog'), /الصف الأول/).click()
  await button(page.getByRole('dialog'), /^ج/).click()
  await button(page, 'Keep and leave').click()
  await expect(button(page, /^الصف الأول/)).toBeVisible()
  await expect(late).not.toBeChecked()

  const day = 24 * 60 * 60
  await school.control('moveClock', {seconds: day})
  await page.clock.install({time: Date.now() + day * 1000})
  await page.reload()
  await expect(button(page, 'Select section'), 'nobody takes yesterday’s class for today’s').toBeVisible()
  const kept = button(page, /^Continue: الصف الثاني/)
  await kept.click()
  await expect(late).toBeChecked()
  await expect(kept).toBeHidden()
  await button(page, 'Submit Attendance').click()
  await button(page, 'Submit').click()
  await expect(page.getByText('Attendance submitted successfully')).toBeVisible()
  await page.reload()
  await expect(button(page, 'Select section')).toBeVisible()
  await expect(kept).toBeHidden()
})

test('a report that is open elsewhere follows what a teacher marks', async ({
  page,
  signIn,
  browser,
  school,
}) => {
  const office = await browser.newPage({locale: 'en'})
  const errors = await connect(office, school)
  await signInPage(office, school, '0911000001')
  await office.goto('/supervisor/reports/attendance')
  const isUnmarked = office.getByText('الصف الثاني — أ')
  await expect(isUnmarked).toBeVisible()

  await signIn(teacher)
  await openClass(page)
  const name = await rows(page).nth(2).getAttribute('aria-label')
  await letter(rows(page).nth(2), 'Absent, unexcused').click()
  await button(page, 'All others present').click()
  await button(page, 'Submit Attendance').click()
  await button(page, 'Submit').click()

  await expect(isUnmarked).toBeHidden()
  await expect(button(office, new RegExp(`^${name} .*Absent`))).toBeVisible()
  expect(errors).toEqual([])
  await office.close()
})

test('who asks for a period and for no section gets the students of the overview’s grade', async ({
  page,
  signIn,
}) => {
  await signIn('0911000001')
  await page.goto('/supervisor/reports/attendance')
  await page.getByRole('radio', {name: 'Overview'}).click()
  await button(page, 'All grades').click()
  await button(page, 'الصف الثاني').click()
  await page.getByRole('radio', {name: 'Section'}).click()
  await expect(page.getByText('Choose a section to see its report')).toBeVisible()
  await page.getByRole('radio', {name: 'Academic Year'}).locator('visible=true').click()
  await expect(page.getByRole('heading', {name: 'الصف الثاني'})).toBeVisible()
  // The whole school has hundreds.
  await expect(page.getByText(/ · \d\d students/).locator('visible=true')).toBeVisible()
})

test('a section that is chosen again has its report loaded again', async ({page, signIn}) => {
  await signIn(teacher)
  await page.goto('/supervisor/reports/attendance')
  const sheet = page.getByRole('dialog')
  for (const choice of ['Choose a section', /^الصف الأول/]) {
    const isAsked = page.waitForRequest(request => !!request.postData()?.includes('AttendanceReport'))
    await button(page, choice).first().click()
    await button(sheet, /^الصف الأول/).click()
    await button(sheet, /^ج/).click()
    await isAsked
  }
})

test('a parent’s excuse is approved, once, and shows on the teacher’s page', async ({
  page,
  signIn,
  browser,
  school,
}) => {
  const client = await TestClient.signIn(school, teacher)
  const {studentList} = await client.ask(`{
    studentList(input: {filter: {search: ""}, limit: 100}) {items {user_id user {first_name last_name} section {name}}}
  }`)
  const student = studentList.items.find(({section}: {section: {name: string}}) => section.name === 'أ')
  const name = `${student.user.first_name} ${student.user.last_name}`
  await signIn(teacher)
  await openClass(page)
  await button(page, 'All others present').click()
  const present = letter(page.getByRole('radiogroup', {name}), 'Present')
  await expect(present).toBeChecked()
  await school.control('excuseAsParent', {student_user_id: student.user_id})
  await expect(present).not.toBeChecked()
  await button(page, `${name}: Has an absence excuse`).click()
  await expect(page.getByText('Pending')).toBeVisible()

  const offices = await Promise.all(
    ['0911000001', '0911000002'].map(async phone => {
      const office = await browser.newPage({locale: 'en'})
      await connect(office, school)
      await signInPage(office, school, phone)
      await office.goto('/supervisor/excuses')
      await button(office, new RegExp(`^${name}`))
        .first()
        .click()
      await expect(button(office, 'Approve')).toBeVisible()
      return office
    }),
  )
  const [first, second] = offices as [Page, Page]
  // The second supervisor does not hear of the first one's decision.
  await second.route('**/graphql', route =>
    route.request().postDataJSON().operationName === 'SchoolNotificationList'
      ? route.abort()
      : route.continue(),
  )
  // The answer is lost: a supervisor must not take their own decision for a colleague's.
  await school.control('addFault', {on: 'AbsenceExcuseReview', times: 1, drop: 'reply'})
  await button(first, 'Approve').click()
  await expect(first.getByText('Excuse approved')).toBeVisible()
  await expect(first.getByText('Approved').filter({visible: true}).first()).toBeVisible()
  await expect(page.getByText('Approved')).toBeVisible()

  const notes = second.getByLabel('Review Notes')
  await notes.fill('The clinic knows nothing of it')
  await button(second, 'Reject').click()
  await expect(second.getByRole('alert')).toContainText(/already reviewed this excuse: .+ · Just now/)
  await expect(second.getByText('Approved').filter({visible: true}).first()).toBeVisible()
  await expect(notes, 'nobody’s words are lost').toHaveValue('The clinic knows nothing of it')
  for (const office of offices) await office.close()
})

test('an excuse that is approved changes the absence on the page behind it, and in the report', async ({
  page,
  signIn,
  school,
}) => {
  const client = await TestClient.signIn(school, '0911000001')
  const {attendanceDaily} = await client.ask(
    '{attendanceDaily {rows {student_user_id status student {first_name last_name}}}}',
  )
  const absent = attendanceDaily.rows.find(({status}: {status: string}) => status === 'UNEXCUSED_ABSENCE')
  await school.control('excuseAsParent', {student_user_id: absent.student_user_id})
  const row = button(page, new RegExp(`^${absent.student.first_name} ${absent.student.last_name} `)).filter({
    visible: true,
  })

  await signIn('0911000001')
  await page.goto('/supervisor/reports/attendance')
  await expect(row.first()).toContainText('Absent')
  await row.first().click()
  await button(page, 'Absence Excuses').click()
  await row.filter({hasText: 'Pending'}).click()
  await button(page, 'Approve').click()
  await expect(page.getByText('Excuse approved')).toBeVisible()
  await page.goBack()
  // Two of the figures bear these words, and the latest absence comes after them.
  const latest = page
    .getByText(/^Absent, (un)?excused$/)
    .filter({visible: true})
    .nth(2)
  await expect(page.getByRole('heading', {name: /^Attendance — /}).filter({visible: true})).toBeVisible()
  await expect(latest).toHaveText('Absent, excused')
  await page.goBack()
  await expect(row.first()).toContainText('Excused')
})

test('a child who was moved while the class was marked leaves its list, and nothing is left to submit', async ({
  page,
  school,
  signIn,
}) => {
  await signIn(teacher)
  await openClass(page)
  const name = (await rows(page).first().getAttribute('aria-label'))!
  await button(page, 'All others present').click()
  await moveToOtherSection(school, name)
  await button(page, 'Submit Attendance').click()
  await button(page, 'Submit').click()
  await expect(page.getByRole('dialog')).toContainText(name)
  await button(page, 'OK').click()
  await expect(page.getByRole('radiogroup', {name})).toBeHidden()
  await expect(button(page, 'Nothing to submit')).toBeVisible()
})

test('marks that are given up for another class are gone when their teacher comes back', async ({
  page,
  signIn,
}) => {
  await signIn(teacher)
  await openClass(page)
  const late = letter(rows(page).nth(1), 'Late')
  await late.click()
  const pick = async (from: RegExp, grade: RegExp, section: RegExp) => {
    await button(page, from).click()
    await button(page.getByRole('dialog'), grade).click()
    await button(page.getByRole('dialog'), section).click()
  }
  await pick(/الصف الثاني/, /الصف الأول/, /^ج/)
  await button(page, 'Leave without saving').click()
  await pick(/الصف الأول/, /الصف الثاني/, /^أ/)
  await expect(late).not.toBeChecked()
})

test('a page does not wait long for what it could do without', async ({page, signIn, school}) => {
  await school.control('addFault', {on: 'AbsenceExcuseList', delayMs: 60_000})
  await school.control('addFault', {on: 'AcademicYearList', delayMs: 60_000, times: 1})
  await signIn('0911000001')
  await page.goto('/supervisor/reports/attendance')
  await page.getByRole('radio', {name: 'Overview'}).click()
  await expect(page.getByText(/school days?$/)).toBeVisible()
  await openClass(page)
})
