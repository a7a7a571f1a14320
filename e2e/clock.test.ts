import type {Page} from '@playwright/test'
import type {SchoolServer} from '../school-server/SchoolServer'
import {TestClient} from '../school-server/testClient'
import {button} from './button'
import {expect, test} from './test'

const hour = 60 * 60
const day = 24 * hour

/** In New York it is still the evening before when the school in Damascus begins its day. */
test.use({locale: 'en', timezoneId: 'America/New_York'})

/** The input of the page's next request for this operation. */
const nextInput = async (page: Page, operation: string) => {
  const request = await page.waitForRequest(sent => sent.postDataJSON()?.operationName === operation)
  return request.postDataJSON().variables.input
}

/** Half past six in the morning at school, for the school and for a device whose clock is so many minutes fast. */
async function beginDay(page: Page, school: SchoolServer, minutes: number): Promise<string> {
  const seconds = day - ((Date.now() / 1000 + 3 * hour - 6.5 * hour) % day)
  await school.control('moveClock', {seconds})
  const now = Date.now() + seconds * 1000
  await page.clock.install({time: now + minutes * 60_000})
  return new Date(now).toISOString().slice(0, 10)
}

for (const minutes of [-10, 10]) {
  test.describe(`on a device whose clock is ${minutes} minutes off`, () => {
    test('a class is marked on the school’s day', async ({page, school, signIn}) => {
      const today = await beginDay(page, school, minutes)
      await signIn('0911000003')
      await page.goto('/supervisor/attendance/batch')
      await button(page, 'Select section').click()
      await button(page.getByRole('dialog'), /الصف الثاني/).click()
      await button(page.getByRole('dialog'), /^أ/).click()
      await button(page, 'All others present').click()
      await button(page, 'Submit Attendance').click()
      const sent = nextInput(page, 'AttendanceBatchRecord')
      await button(page, 'Submit').click()
      expect(await sent).toMatchObject({date: today})
    })

    test('a payment and an expense are of the school’s day', async ({page, school, signIn}) => {
      const today = await beginDay(page, school, minutes)
      await signIn('0911000001')
      await page.goto('/supervisor/tuition-plans')
      const form = page.getByRole('dialog')
      await button(page, /^باسل العلي/)
        .first()
        .click()
      await button(page, 'Add payment').click()
      await form.getByRole('textbox', {name: /^Amount/}).fill('1000')
      const payment = nextInput(page, 'TuitionPaymentCreate')
      await button(form, 'Record Payment').click()
      expect(await payment).toMatchObject({payment_date: today})

      await page.goto('/supervisor/expenses')
      await button(page, 'Add an expense').click()
      await form.getByRole('textbox', {name: /^Amount/}).fill('1000')
      await form.getByRole('radio').first().click()
      await form.getByRole('textbox', {name: 'Description'}).fill('Door')
      const expense = nextInput(page, 'ExpenseCreate')
      await button(form, 'Add an expense').click()
      expect(await expense).toMatchObject({expense_date: today})
    })

    test('a driver’s bus is not lost to the office', async ({page, school, signIn, context}) => {
      await beginDay(page, school, minutes)
      // The browser takes the time of a position from the machine.
      await page.addInitScript(() =>
        Object.defineProperty(GeolocationPosition.prototype, 'timestamp', {get: () => Date.now()}),
      )
      await context.grantPermissions(['geolocation'])
      await context.setGeolocation({latitude: 33.5, longitude: 36.3})
      await signIn('0911000004')
      await page.goto('/supervisor/transport-trip')
      await button(page, /^حافلة 1/).click()
      await button(page, 'Start Trip').click()
      await button(page, 'Confirm the bus location and start the trip').waitFor()
      await expect(page.getByText(/^The location may be inaccurate/)).toBeHidden()
      await button(page, 'Confirm the bus location and start the trip').click()
      await expect(button(page, 'End Trip')).toBeVisible()

      const office = await TestClient.signIn(school, '0911000001')
      const {busTripList} = await office.ask(
        '{busTripList(input: {filter: {status: ACTIVE}}) {items {bus {name} started_at last_location_at}}}',
      )
      const {started_at, last_location_at} = busTripList.items.find(
        ({bus}: {bus: {name: string}}) => bus.name === 'حافلة 1',
      )
      expect(Math.abs(Date.parse(started_at) - Date.parse(last_location_at))).toBeLessThan(60_000)
    })

    test('buses are followed, and an announcement goes out, by the school’s time', async ({
      page,
      school,
      signIn,
    }) => {
      const today = await beginDay(page, school, minutes)
      const tomorrow = new Date(Date.parse(today) + day * 1000).toISOString().slice(0, 10)
      // By then the buses have sent their positions.
      await school.control('moveClock', {seconds: 20})
      await signIn('0911000001')
      await page.goto('/supervisor/fleet-live')
      await expect(page.getByText(/Started by: .*06:3\d/).first()).toBeVisible()
      await expect(page.getByText('No recent location')).toHaveCount(0)

      await page.goto('/supervisor/notifications/create')
      await page.getByRole('textbox', {name: 'Title', exact: true}).fill('Trip')
      await page.getByRole('switch', {name: 'Schedule for later'}).click()
      await button(page, /^Scheduled/).click()
      const picker = page.getByRole('dialog')
      await button(picker, /^\d+ \w+ \d+$/)
        .and(picker.locator('[aria-pressed=true]'))
        .click()
      await button(picker, 'Hour 06').waitFor()
      await picker.getByText('08', {exact: true}).click()
      await picker.getByText('00', {exact: true}).click()
      await button(picker, 'Confirm').click()
      await expect(button(page, /8:00/)).toBeVisible()
      const sent = nextInput(page, 'AnnouncementCreate')
      await button(page, 'Send announcement').click()
      const {scheduled_at} = await sent
      expect(scheduled_at).toBe(`${tomorrow}T05:00:00.000Z`)
    })
  })
}

test('a report that is open at midnight goes on to the next day once the school does', async ({
  page,
  school,
  signIn,
}) => {
  // Not every service lets a browser know what time it is there.
  await page.route('**/graphql', async route => {
    const response = await route.fetch()
    const headers = {...response.headers(), 'access-control-expose-headers': ''}
    await route.fulfill({response, headers})
  })
  const seconds = day - ((Date.now() / 1000 + 3 * hour) % day) - 60
  await school.control('moveClock', {seconds})
  const now = Date.now() + seconds * 1000
  const dayAt = (time: number) => new Date(time + 3 * hour * 1000).toISOString().slice(0, 10)
  await page.clock.install({time: now + 40_000})
  const pass = async (passed: number) => {
    await school.control('moveClock', {seconds: passed})
    await page.clock.fastForward(passed * 1000)
  }
  await signIn('0911000001')
  await page.goto('/supervisor/reports/attendance')
  await expect(button(page, dayAt(now))).toBeVisible()
  const answer = page.waitForResponse(sent => sent.request().postData()?.includes('AttendanceDaily') ?? false)
  await pass(25)
  await answer
  await expect(button(page, dayAt(now))).toBeVisible()
  await pass(90)
  await expect(button(page, dayAt(now + day * 1000))).toBeVisible()
  // A request may still be on its way, and the service closes with the test.
  await page.unrouteAll({behavior: 'ignoreErrors'})
})
