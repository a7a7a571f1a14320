/*
 * Drives the calendar of a teacher and of supervisors in a real browser, against a school server
 * whose answers the tests can disturb through `school.control`. Each test signs in first and then
 * opens its page; faults and request listeners are set up before the step they are meant to
 * affect. Days are found by the names of their buttons, so the language and time zone of the
 * browser have to agree with the dates worked out here.
 */
import {TestClient} from '../school-server/testClient'
import {expect, test} from './test'

// Button names are matched as English text, and `dayName` counts days in Damascus. With another
// zone, the page and the test could disagree on what today is around midnight.
test.use({locale: 'en', timezoneId: 'Asia/Damascus'})

/**
 * Formats each part alone and joins them in a fixed order, giving names like "Monday 9 Feb 2026".
 * A single formatting call would leave order and commas to the locale.
 */
const dayName = (daysFromToday: number) => {
  const date = new Date(Date.now() + daysFromToday * 24 * 60 * 60 * 1000)
  const part = (options: object) => date.toLocaleDateString('en', {timeZone: 'Asia/Damascus', ...options})
  return `${part({weekday: 'long'})} ${part({day: 'numeric'})} ${part({month: 'short'})} ${part({year: 'numeric'})}`
}

test('a teacher finds today’s lessons, and opens an exam of next week', async ({page, signIn}) => {
  await signIn('0911000003')
  await page.goto('/teacher/calendar')
  await expect(page.getByRole('button', {name: `${dayName(0)}, School day`})).toHaveAttribute(
    'aria-pressed',
    'true',
  )
  await expect(page.getByText('الرياضيات').first()).toBeVisible()

  // A slow hand on the mouse, or a busy machine.
  await page.getByRole('button', {name: 'Next week'}).click({delay: 700})
  const exam = page.getByRole('button', {name: new RegExp(`^${dayName(8)}.*Exam`)})
  // As a finger would: `click` would pull at the pages while they are still turning.
  await expect(exam).toBeInViewport({ratio: 1})
  // `move` returns how far the button shifted since the last look: from x 300 to 120 gives -180
  // and the poll goes on, 120 and again 120 gives 0 and it ends. `place` then holds the resting
  // box, whose centre is clicked.
  let place = (await exam.boundingBox())!
  const move = async () => {
    const before = place
    place = (await exam.boundingBox())!
    return place.x - before.x
  }
  await expect.poll(move).toBe(0)
  await page.mouse.click(place.x + place.width / 2, place.y + place.height / 2)
  await page.getByRole('button', {name: /امتحان الرياضيات/}).click()
  await expect(page).toHaveURL(/notifications\/detail$/)
  await page.goBack()
  await expect(exam).toHaveAttribute('aria-pressed', 'true')

  await page.getByRole('button', {name: 'Week', exact: true}).click()
  await page.reload()
  await expect(page.getByRole('button', {name: 'Next month'})).toBeVisible()
})

test('what could not be loaded is no empty day', async ({page, school, signIn}) => {
  await signIn('0911000001')
  await school.control('addFault', {on: 'AnnouncementCalendar', status: 503})
  await page.goto('/supervisor/calendar')
  const retry = page.getByRole('button', {name: 'Retry'})
  await expect(retry).toBeVisible()
  // Checked only once Retry is visible, since `toBeHidden` would also pass on a page that has
  // drawn nothing yet.
  await expect(page.getByText('No events for this day')).toBeHidden()
  await school.control('clearFaults')
  await retry.click()
  await expect(page.getByText('اجتماع المعلّمين')).toBeVisible()
})

test('whoever turns to the next month sees it, also when the months around the first did not arrive', async ({
  page,
  school,
  signIn,
}) => {
  const asked: string[] = []
  page.on('request', request => {
    const {operationName, variables} = request.postDataJSON() ?? {}
    if (operationName === 'AnnouncementCalendar') asked.push(variables.input.date_from)
  })
  await signIn('0911000001')
  await school.control('addFault', {on: 'AnnouncementCalendar', times: 1, delayMs: 1})
  await school.control('addFault', {on: 'AnnouncementCalendar', times: 2, delayMs: 1000, status: 503})
  await page.goto('/supervisor/calendar')
  await page.getByRole('button', {name: 'Week', exact: true}).click()
  await expect.poll(() => asked.length).toBeGreaterThan(1)
  // The month read from the text counts from one, but `Date.UTC` counts from zero, so the same
  // number means the following month: "2026-02-01" gives 2, which is March. December gives 12 and
  // rolls over into January of the next year.
  const [year, month] = asked[0]!.split('-').map(Number)
  await page.getByRole('button', {name: 'Next month'}).click()
  const next = new Date(Date.UTC(year!, month!, 1)).toISOString().slice(0, 10)
  await expect.poll(() => asked).toContain(next)
})

test('what somebody adds to the month that is shown is there on coming back to it', async ({
  page,
  school,
  signIn,
}) => {
  await signIn('0911000001')
  await page.goto('/supervisor/calendar')
  await page.getByRole('button', {name: 'Week', exact: true}).click()
  // So far away that the events of those months have to be loaded.
  for (const name of ['Next month', 'Previous month']) {
    for (let month = 0; month < 5; month++) await page.getByRole('button', {name}).click()
  }
  const other = await TestClient.signIn(school, '0911000002')
  const today = new Date().toLocaleDateString('en-CA', {timeZone: 'Asia/Damascus'})
  await other.ask('mutation ($input: AnnouncementCreateInput!) {announcementCreate(input: $input) {id}}', {
    input: {title: 'Fire drill', type: 'MEETING', target_scope: 'ALL', due_date: today},
  })
  await page.getByRole('tab', {name: 'Home'}).click()
  await page.getByRole('tab', {name: 'Calendar'}).click()
  await expect(page.getByRole('button', {name: /Fire drill.*Meeting/})).toBeVisible()
})

test('a day off that is moved stays a single day', async ({page, signIn}) => {
  await signIn('0911000001')
  await page.goto('/supervisor/calendar/holidays')
  await page.getByRole('button', {name: 'Add holiday'}).click()
  const dialog = page.getByRole('dialog')
  // The first pick moves the start to the 20th, the second back to the 10th. The end has to follow
  // both times, or the day off would stretch over several days.
  for (const day of [20, 10]) {
    await dialog.getByRole('button', {name: /^Start Date/}).click()
    await dialog
      .last()
      .getByRole('button', {name: new RegExp(`^${day} `)})
      .click()
    await expect(dialog.getByRole('button', {name: new RegExp(`^End Date, .*-${day}$`)})).toBeVisible()
  }
})
