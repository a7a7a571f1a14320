import type {Locator, Page, Request} from '@playwright/test'
import type {SchoolServer} from '../school-server/SchoolServer'
import {TestClient} from '../school-server/testClient'
import {connect} from './connect'
import {hold} from './hold'
import {letPass} from './letPass'
import {signIn as signInPage} from './signIn'
import {expect, test} from './test'

const driver = '0911000004'
const owner = '0911000001'

test.use({locale: 'en', permissions: ['geolocation'], geolocation: {latitude: 33.5, longitude: 36.3}})

async function startTrip(page: Page, direction?: 'Return trip') {
  await page.goto('/supervisor/transport-trip')
  await page.getByRole('button', {name: /^حافلة 1/}).click()
  if (direction) await page.getByRole('radio', {name: direction}).click()
  await page.getByRole('button', {name: 'Start Trip'}).click()
  const started = page.waitForResponse(one => !!one.request().postData()?.includes('BusTripStart'))
  await page.getByRole('button', {name: 'Confirm the bus location and start the trip'}).click()
  // The page may hear of the trip before its start is answered.
  await started
  await expect(page.getByRole('button', {name: 'End Trip'})).toBeVisible()
  // Many tests take the network away next.
  await expect(row(page, 1)).toBeVisible()
}

/** A student's button, by the number of the stop. */
const button = (page: Page, action: string, stop: number) =>
  page.getByRole('button', {name: new RegExp(`^${action}: .* ${stop}$`)})
const row = (page: Page, stop: number) => page.getByRole('button', {name: new RegExp(`^${stop} `)})

/** A tap can be taken back for three seconds, which are short for a slow machine. */
const makeTimeForUndo = (page: Page) =>
  page.evaluate(() => {
    const {setInterval, setTimeout} = window
    Object.assign(window, {
      setInterval: (tick: TimerHandler, time = 0) => setInterval(tick, time * 20),
      setTimeout: (act: TimerHandler, time = 0, ...given: unknown[]) =>
        setTimeout(act, time === 3000 ? 60_000 : time, ...given),
    })
  })

/** Puts a finger on a button; returns how to tap there, also when the button has gone. */
async function fingerOn(page: Page, button: Locator): Promise<() => Promise<void>> {
  // Nothing is pressed yet: the button is in sight, and the list has come to rest.
  await button.click({trial: true})
  const {x, y, width, height} = (await button.boundingBox())!
  return () => page.mouse.click(x + width / 2, y + height / 2)
}

/** Then its driver notifies the parents, with a button of its own. */
async function stopAutomaticNotices(school: SchoolServer) {
  const office = await TestClient.signIn(school, owner)
  await office.ask('mutation {schoolSettingsUpdate(input: {bus_notify_mode: MANUAL}) {id}}')
}

test('a driver starts a trip, records his students and ends it; the office sees it as it happens', async ({
  page,
  signIn,
  school,
  browser,
}) => {
  test.slow()
  await signIn(driver)
  await startTrip(page)
  const office = await browser.newPage({locale: 'en', baseURL: process.env.PROGRAM_URL!})
  const errors = await connect(office, school)
  await signInPage(office, school, owner)
  await office.goto('/supervisor/transport-trip')
  await office.getByRole('button', {name: /^حافلة 1/}).click()
  await expect(row(office, 1)).toContainText('Not notified yet')

  await button(page, 'More options', 1).click()
  await page.getByRole('menuitem', {name: 'Notify'}).click()
  await button(page, 'At the door', 1).click()
  await expect(row(office, 1)).toContainText('Bus at the home')

  // The second tap of a double tap takes no recording back.
  await button(page, 'Boarded', 1).dblclick()
  await expect(button(page, 'Call', 1)).toBeDisabled()
  await expect(row(office, 1)).toContainText('On the bus')
  await makeTimeForUndo(page)
  await button(page, 'Boarded', 2).click()
  await page.getByRole('button', {name: /^Undo: .* 2$/}).click()
  await expect(button(page, 'Boarded', 2)).toBeVisible()

  await page.reload()
  await expect(row(page, 1)).toContainText('On the bus')
  await expect(row(page, 2)).toContainText('Not notified yet')

  // A student who was tapped just before the end has got on as well.
  await button(page, 'Boarded', 3).click()
  await page.getByRole('button', {name: 'End Trip'}).click()
  const question = page.getByRole('dialog')
  await expect(question).toContainText(/Not recorded: .*, .* and 20 more/)
  await expect(question).not.toContainText('Still on the bus')
  await question.getByRole('button', {name: 'End Trip'}).click()
  await expect(page.getByRole('button', {name: 'Start Trip'})).toBeVisible()
  await expect(office.getByText('The trip is over')).toBeVisible()
  await expect(office.getByRole('button', {name: 'Start Trip'})).toBeVisible()
  await expect(page.getByText('The trip is over')).toBeHidden()
  const client = await TestClient.signIn(school, driver)
  const {busTripList} = await client.ask(
    '{busTripList(input: {limit: 1}) {items {status events {event_type}}}}',
  )
  const [trip] = busTripList.items
  expect(trip.status).toBe('ENDED')
  expect(trip.events.map(({event_type}: {event_type: string}) => event_type)).toEqual([
    'MANUAL_NOTIFY',
    'BUS_AT_STOP',
    'BOARDED',
    'BOARDED',
  ])
  expect(errors).toEqual([])
  await office.close()
})

test('the way home is chosen after the trip to school, and its start says so', async ({page, signIn}) => {
  await signIn(driver)
  await page.goto('/')
  await page
    .getByRole('button', {name: /^Start pickup/})
    .first()
    .click()
  const start = page.getByRole('button', {name: 'Start Trip'})
  await start.click()
  await expect(page.getByRole('dialog')).toContainText('Morning pickup')
  await page.getByRole('button', {name: 'Confirm the bus location and start the trip'}).click()
  await page.getByRole('button', {name: 'End Trip'}).click()
  await page.getByRole('dialog').getByRole('button', {name: 'End Trip'}).click()
  await expect(start).toBeDisabled()
  await page.getByRole('radio', {name: 'Return trip'}).click()
  await start.click()
  await expect(page.getByRole('dialog')).toContainText('Return trip')
})

test('a driver whose answers are lost starts, drives and ends his trip without a question', async ({
  page,
  signIn,
  school,
}) => {
  for (const on of ['BusTripStart', 'BusStudentEventRecord', 'BusTripEnd'])
    await school.control('addFault', {on, times: 1, drop: 'reply'})
  await signIn(driver)
  await startTrip(page)
  await button(page, 'Boarded', 1).click()
  await expect(row(page, 1)).toContainText('On the bus', {timeout: 15_000})
  await page.getByRole('button', {name: 'End Trip'}).click()
  await page.getByRole('dialog').getByRole('button', {name: 'End Trip'}).click()
  await expect(page.getByRole('button', {name: 'Start Trip'})).toBeVisible()
  await expect(page.getByRole('alert')).toHaveCount(0)
})

test('a driver hears that a colleague was quicker, and follows that trip', async ({page, signIn, school}) => {
  await signIn(driver)
  await page.goto('/supervisor/transport-trip')
  await page.getByRole('button', {name: /^حافلة 1/}).click()
  await page.getByRole('button', {name: 'Start Trip'}).click()
  const colleague = await TestClient.signIn(school, owner)
  const input = {
    template_id: 'bustriptemplate-1',
    start_latitude: 33.5,
    start_longitude: 36.3,
    start_recorded_at: new Date(Date.now() - 5 * 60_000).toISOString(),
  }
  await colleague.ask('mutation ($input: BusTripStartInput!) {busTripStart(input: $input) {id}}', {input})
  await page.getByRole('button', {name: 'Confirm the bus location and start the trip'}).click()
  await expect(page.getByText(/^This bus is already on a trip: /)).toBeVisible()
  await expect(page.getByRole('button', {name: 'End Trip'})).toBeVisible()
  // The colleague's phone is silent: nobody but the driver tells the parents, and no time is right.
  await expect(page.getByText('No recent location')).toBeVisible()
  await expect(button(page, 'Notify', 1)).toBeVisible()
  await expect(page.getByText(/About \d+ min/i)).toHaveCount(0)
  // A double tap takes no recording back.
  const tap = await fingerOn(page, button(page, 'Boarded', 1))
  await tap()
  await expect(page.getByText('Recording boarding…')).toBeVisible()
  await tap()
  await expect(row(page, 1)).toContainText('On the bus')
})

test('a trip is not ended before it is known who is on the bus', async ({page, signIn, school}) => {
  const client = await TestClient.signIn(school, owner)
  const {busTripStart} = await client.ask(
    'mutation {busTripStart(input: {template_id: "bustriptemplate-2"}) {id}}',
  )
  await school.control('tellStaff', {category: 'BUS', entity_id: busTripStart.id})
  await signIn(owner)
  const goOn = await hold(page, 'BusTripManifest')
  await page.goto('/supervisor/notifications')
  await page.getByRole('button', {name: /News from the office/}).click()
  const end = page.getByRole('button', {name: 'End Trip'})
  await expect(end).toBeDisabled()
  await school.control('addFault', {on: 'BusTripManifest', refuse: 'FORBIDDEN'})
  goOn()
  await end.click()
  await expect(page.getByRole('dialog')).toContainText('The students could not be loaded')
})

test('whoever is taken off a bus sees no more of its children', async ({page, signIn, school}) => {
  await signIn(driver)
  await page.goto('/supervisor/transport-trip')
  await page.getByRole('button', {name: /^حافلة 1/}).click()
  const students = page.getByRole('button', {name: /^Set home location: /})
  await expect(students.first()).toBeVisible()
  const office = await TestClient.signIn(school, owner)
  const {busGet} = await office.ask('{busGet(id: "bus-1") {trip_templates {id staff {user_id user {role}}}}}')
  const [{id: template_id, staff}] = busGet.trip_templates
  const {user_id} = staff.find(({user}: {user: {role: string}}) => user.role === 'DRIVER')
  await office.ask(
    'mutation ($input: BusTemplateStaffRemoveInput!) {busTemplateStaffRemove(input: $input) {id}}',
    {input: {template_id, user_id}},
  )
  await expect(page.getByText('You are not on the crew of this bus')).toBeVisible()
  await expect(students).toHaveCount(0)
})

test('what is recorded without a network is sent as soon as there is one', async ({
  page,
  signIn,
  school,
  context,
}) => {
  await signIn(driver)
  await startTrip(page)
  await context.setOffline(true)
  await button(page, 'Boarded', 1).click()
  await button(page, 'Boarded', 2).click()
  await button(page, 'More options', 3).click()
  await page.getByRole('menuitem', {name: 'No-show'}).click()
  await expect(page.getByText('Boarded · Waiting for the network')).toHaveCount(2)
  // The phone may end the program meanwhile.
  await school.control('addFault', {on: 'BusStudentEventRecord', times: 2, drop: 'request'})
  await school.control('addFault', {on: 'BusGet', times: 1, drop: 'request'})
  page.on('dialog', dialog => dialog.accept())
  await context.setOffline(false)
  await page.reload()
  // The requests that are lost are sent again after a while.
  for (const stop of [1, 2]) await expect(row(page, stop)).toContainText('On the bus', {timeout: 30_000})
  await expect(row(page, 3)).toContainText('Did not show up')
})

test('on the way home, whoever got on without a network is also recorded as home without one', async ({
  page,
  signIn,
  context,
}) => {
  await signIn(driver)
  await startTrip(page, 'Return trip')
  await expect(button(page, 'Boarded', 1)).toBeVisible()
  await context.setOffline(true)
  await button(page, 'Boarded', 1).click()
  await button(page, 'Boarded', 2).click()
  await button(page, 'Reached home', 1).click()
  await expect(page.getByText('Reached home · Waiting for the network')).toBeVisible()
  await expect(page.getByText('Boarded · Waiting for the network')).toBeVisible()
  // A child asleep in the back row is found before the trip ends.
  const nameOf = async (stop: number) =>
    (await button(page, 'Call', stop).getAttribute('aria-label'))!.slice(6, -2)
  const [first, second, third] = await Promise.all([1, 2, 3].map(nameOf))
  await page.getByRole('button', {name: 'End Trip'}).click()
  const question = page.getByRole('dialog')
  await expect(question).toContainText(
    new RegExp(`Still on the bus: .?${second}.*Not recorded: .?${third}`, 's'),
  )
  await expect(question).not.toContainText(first!)
  await question.getByRole('button', {name: 'Cancel'}).click()
  await context.setOffline(false)
  await expect(row(page, 1)).toContainText('Arrived home')
  await expect(row(page, 2)).toContainText('On the bus')
})

test('on the way home one tap too many records nobody else, and whoever may still sit in the bus is named', async ({
  page,
  signIn,
  school,
}) => {
  await page.setViewportSize({width: 360, height: 640})
  await signIn(driver)
  await startTrip(page, 'Return trip')
  await button(page, 'Boarded', 1).click()
  // His row grows then, and the list moves once more.
  await expect(row(page, 1)).toContainText('On the bus')
  await expect(button(page, 'Boarded', 2)).toBeInViewport({ratio: 1})
  await makeTimeForUndo(page)
  const tap = await fingerOn(page, button(page, 'Boarded', 2))
  await tap()
  await letPass(page, 1000)
  await tap()
  const client = await TestClient.signIn(school, driver)
  const {busTripList} = await client.ask('{busTripList(input: {limit: 1}) {items {id}}}')
  const [{id: trip_id}] = busTripList.items
  const {busTripManifest} = await client.ask(
    'query ($id: ID!) {busTripManifest(trip_id: $id) {student {id first_name}}}',
    {id: trip_id},
  )
  const [first, second, third] = busTripManifest.map(({student}: {student: object}) => student)
  const question = page.getByRole('dialog')
  const open = new RegExp(
    `Still on the bus: .?${first.first_name}[^,]*, .?${second.first_name}[^,]*Not recorded: .?${third.first_name}`,
  )
  await page.getByRole('button', {name: 'End Trip'}).click()
  await expect(question).toContainText(open)
  await question.getByRole('button', {name: 'Cancel'}).click()
  await expect(row(page, 2)).toContainText('On the bus')

  // A father does not know that his child has got on, and at the next home nobody gets off.
  await school.control('answerBusAsParent', {trip_id, student_user_id: first.id, answer: 'NOT_COMING'})
  await button(page, 'More options', 2).click()
  await page.getByRole('menuitem', {name: 'No-show'}).click()
  await expect(row(page, 2)).toContainText('Did not show up')
  await expect(row(page, 1)).toContainText('On the bus')
  await page.getByRole('button', {name: 'End Trip'}).click()
  await expect(question).toContainText(open)
})

test('a wrong "Boarded" can be corrected while the school has not answered yet', async ({page, signIn}) => {
  await signIn(driver)
  await startTrip(page, 'Return trip')
  const goOn = await hold(page, 'BusStudentEventRecord')
  const isSent = page.waitForRequest(one => !!one.postData()?.includes('BusStudentEventRecord'))
  await button(page, 'Boarded', 1).click()
  await isSent
  await button(page, 'More options', 1).click()
  await page.getByRole('menuitem', {name: 'No-show'}).click()
  goOn()
  await expect(row(page, 1)).toContainText('Did not show up')
})

test('one tap too many after "No-show" records nothing for the next child', async ({
  page,
  signIn,
  school,
}) => {
  await page.setViewportSize({width: 360, height: 640})
  await stopAutomaticNotices(school)
  await signIn(driver)
  await startTrip(page)
  await makeTimeForUndo(page)
  await button(page, 'Notify', 1).click()
  await button(page, 'At the door', 1).click()
  const noShow = button(page, 'No-show', 1)
  const tap = await fingerOn(page, noShow)
  await noShow.click()
  await expect(row(page, 1)).toContainText('Did not show up')
  await letPass(page, 1000)
  await tap()
  await letPass(page, 300)
  await expect(page.getByText('Recording boarding…')).toHaveCount(0)
})

test('the list leads to whoever gets on next, and once one gets off it waits for the next home', async ({
  page,
  signIn,
  context,
}) => {
  await page.setViewportSize({width: 360, height: 640})
  await signIn(driver)
  /** The first student's. */
  const home = {latitude: 33.494, longitude: 36.2735}
  await context.setGeolocation({...home, latitude: home.latitude + 0.004})
  await startTrip(page, 'Return trip')
  // They get on as they come, and the sixth does not.
  for (const stop of [1, 3, 4, 5, 2]) await button(page, 'Boarded', stop).click()
  await expect(row(page, 2)).toContainText('On the bus')
  await expect(button(page, 'Boarded', 6)).toBeInViewport()
  await button(page, 'Reached home', 5).click()
  await expect(row(page, 5)).toContainText('Arrived home')
  await letPass(page, 500)
  await expect(button(page, 'Reached home', 1)).not.toBeInViewport()
  await context.setGeolocation(home)
  await expect(button(page, 'Reached home', 1)).toBeInViewport({timeout: 20_000})
})

test('on a small phone, whoever gets on for the way home pushes no other student away', async ({
  page,
  signIn,
}) => {
  await page.setViewportSize({width: 360, height: 640})
  await signIn(driver)
  await startTrip(page, 'Return trip')
  const card = button(page, 'Call', 1).locator('xpath=../..')
  const height = async () => (await card.boundingBox())!.height
  const before = await height()
  await button(page, 'Boarded', 1).click()
  await expect(page.getByText(/^About \d+ min$/)).toBeVisible()
  expect(await height()).toBe(before)
})

test('the list does not move on while a menu stands beside one of its students', async ({page, signIn}) => {
  await signIn(driver)
  await startTrip(page, 'Return trip')
  await button(page, 'Boarded', 1).click()
  await button(page, 'More options', 2).click()
  const menu = page.getByRole('menuitem', {name: 'Mark not coming'})
  await expect(menu).toBeVisible()
  const {y} = (await button(page, 'More options', 2).boundingBox())!
  // By now his "Boarded" can no longer be taken back, and the list would lead to the second student.
  await letPass(page, 4000)
  expect((await button(page, 'More options', 2).boundingBox())!.y).toBe(y)
  await menu.click()
  await expect(row(page, 2)).toContainText('Not returning by bus')
})

test('a driver whose phone ended the program hears whom the school did not get before his trip was ended', async ({
  page,
  signIn,
  school,
  context,
}) => {
  await signIn(driver)
  await startTrip(page)
  await expect(button(page, 'Boarded', 1)).toBeVisible()
  await context.setOffline(true)
  await button(page, 'Boarded', 1).click()
  await button(page, 'More options', 2).click()
  await page.getByRole('menuitem', {name: 'No-show'}).click()
  await expect(page.getByText('Boarded · Waiting for the network')).toBeVisible()
  // A page that is being closed has a network again for a moment, and would still send the recording.
  await page.goto('about:blank')
  await page.close()

  const office = await TestClient.signIn(school, owner)
  const {busTripList} = await office.ask('{busTripList(input: {limit: 1}) {items {id}}}')
  const [{id}] = busTripList.items
  await office.ask('mutation ($id: ID!) {busTripEnd(id: $id) {id}}', {id})
  const {busTripManifest} = await office.ask(
    'query ($id: ID!) {busTripManifest(trip_id: $id) {student {first_name}}}',
    {id},
  )
  await context.setOffline(false)
  const next = await context.newPage()
  const errors = await connect(next, school)
  await next.goto('/')
  const notice = next.getByRole('dialog')
  const [first, second] = busTripManifest.map(
    ({student}: {student: {first_name: string}}) => student.first_name,
  )
  await expect(notice).toContainText(new RegExp(`${first}.*: Boarded`))
  await expect(notice).toContainText(new RegExp(`${second}.*: No-show`))
  await notice.getByRole('button', {name: 'OK'}).click()
  await expect(notice).toBeHidden()
  expect(errors).toEqual([])
})

test('on a phone that lies in its holder, a trip is started and students recorded without a search', async ({
  page,
  signIn,
}) => {
  await page.setViewportSize({width: 640, height: 360})
  await signIn(driver)
  await page.goto('/supervisor/transport-trip')
  await page.getByRole('button', {name: /^حافلة 1/}).click()
  await page.getByRole('button', {name: 'Start Trip'}).click()
  const confirm = page.getByRole('button', {name: 'Confirm the bus location and start the trip'})
  await expect(confirm).toBeInViewport({ratio: 1})
  await confirm.click()
  await expect(button(page, 'Boarded', 1)).toBeInViewport({ratio: 1})
})

test('on a small phone the next student comes into view by himself, with a network and without one', async ({
  page,
  context,
  signIn,
}) => {
  await page.setViewportSize({width: 360, height: 640})
  await signIn(driver)
  await startTrip(page)
  for (const stop of [1, 2, 3, 4]) {
    if (stop === 3) await context.setOffline(true)
    await button(page, 'Boarded', stop).click()
    await expect(button(page, 'Boarded', stop + 1)).toBeInViewport({ratio: 1})
  }
})

test('a trip that runs past midnight stays one trip', async ({page, signIn, school}) => {
  const day = 24 * 60 * 60
  const passed = (Date.now() / 1000 + 3 * 60 * 60) % day
  // At 23:57:05, so that a slow machine, too, has begun before the next minute.
  const lead = (2 * day - passed - 175) % day
  await school.control('moveClock', {seconds: lead})
  await signIn(driver)
  await page.clock.install({time: Date.now() + lead * 1000})
  await page.addInitScript(() =>
    Object.defineProperty(GeolocationPosition.prototype, 'timestamp', {get: () => Date.now()}),
  )
  await startTrip(page)
  await expect(page.getByText(/^Started: .* 23:57/)).toBeVisible()
  await button(page, 'Boarded', 1).click()
  await expect(row(page, 1)).toContainText('On the bus')

  // The school's clock first: the program goes by its answers, and one from the day before would keep it there.
  await school.control('moveClock', {seconds: 5 * 60})
  await page.clock.fastForward(5 * 60_000)
  await expect(page.getByText('This trip is from an earlier day')).toBeVisible()
  await button(page, 'Boarded', 2).click()
  await expect(row(page, 2)).toContainText('On the bus')
  await page.reload()
  for (const stop of [1, 2]) await expect(row(page, stop)).toContainText('On the bus')
  await page.getByRole('button', {name: 'End Trip'}).click()
  await page.getByRole('dialog').getByRole('button', {name: 'End Trip'}).click()
  await page
    .getByRole('button', {name: /^History: /})
    .first()
    .click()
  await expect(page.getByRole('button', {name: /^Morning pickup [56] min/}).first()).toContainText('23:57')
})

test('an update that is demanded waits until the trip is over', async ({page, signIn, school}) => {
  await signIn(driver)
  await startTrip(page)
  await school.control('setMinimumVersion', {version: '99.0'})
  // The update is demanded before the school has said that the trip still goes on.
  await school.control('addFault', {on: 'BusTripActive', delayMs: 2000})
  const opened: string[] = []
  page.on('framenavigated', frame => opened.push(new URL(frame.url()).pathname))
  const checked = page.waitForResponse(one => !!one.request().postData()?.includes('AppVersionCheck'))
  await page.goto('/')
  await checked
  await button(page, 'Boarded', 1).click()
  expect(opened).not.toContain('/force-update')
  await page.getByRole('button', {name: 'End Trip'}).click()
  await page.getByRole('dialog').getByRole('button', {name: 'End Trip'}).click()
  await expect(page.getByRole('button', {name: 'Start Trip'})).toBeVisible()
  await page.reload()
  await expect(page).toHaveURL('/force-update')
})

test('after a restart a driver stays in the school of his trip and at what he does, however slow its answer', async ({
  page,
  signIn,
  school,
}) => {
  await signIn(owner)
  await startTrip(page)
  await school.control('addFault', {on: 'BusTripActive', delayMs: 4000})
  await page.goto('/')
  await page.getByRole('button', {name: 'Menu', exact: true}).click()
  const answer = page.waitForResponse(one => !!one.request().postData()?.includes('BusTripActive'))
  await page.getByRole('button', {name: 'مدرسة الربيع الجديدة'}).click()
  await expect(page.getByText('End the running trip before switching')).toBeVisible()
  await page.getByRole('button', {name: 'Notification Settings'}).click()
  await answer
  await letPass(page, 1000)
  await expect(page).toHaveURL('/notifications/settings')
})

test('an update that waited for a trip takes nothing of what was typed meanwhile', async ({
  page,
  signIn,
  school,
}) => {
  await signIn(owner)
  await startTrip(page)
  await page.goto('about:blank')
  const office = await TestClient.signIn(school, owner)
  const {busTripList} = await office.ask('{busTripList(input: {limit: 1}) {items {id}}}')
  await office.ask('mutation ($id: ID!) {busTripEnd(id: $id) {id}}', {id: busTripList.items[0].id})
  await school.control('setMinimumVersion', {version: '99.0'})
  // The program, which was closed, hears first that it has to be updated, and then that the trip is over.
  const asksForTrip = (request: Request) => !!request.postData()?.includes('BusTripActive')
  const type = await hold(page, 'BusTripActive')
  const ended = page.waitForResponse(answer => asksForTrip(answer.request()))
  await page.goto('/supervisor/notifications/create')
  const title = page.getByRole('textbox', {name: 'Title', exact: true})
  await title.fill('No school tomorrow')
  type()
  await ended
  await page.getByRole('button', {name: 'Announcements', exact: true}).click()
  await expect(page).toHaveURL('/force-update')

  await school.control('setMinimumVersion', {version: '1.0.0'})
  await page.goto('/supervisor/notifications/create')
  await page.getByRole('button', {name: 'Continue: No school tomorrow'}).click()
  await expect(title).toHaveValue('No school tomorrow')
})

test('a notification leads to the trip that it is about', async ({page, signIn, school}) => {
  const client = await TestClient.signIn(school, owner)
  const {busTripList} = await client.ask(
    '{busTripList(input: {filter: {status: ACTIVE}}) {items {id bus {name}}}}',
  )
  const [{id, bus}] = busTripList.items
  await school.control('tellStaff', {category: 'BUS', entity_id: id})
  await signIn(owner)
  await page.goto('/supervisor/notifications')
  await page.getByRole('button', {name: /News from the office/}).click()
  await expect(page.getByRole('heading', {name: bus.name})).toBeVisible()
  await expect(page.getByRole('button', {name: 'End Trip'})).toBeVisible()
})

test('the order of the stops is proposed, changed by hand and saved', async ({page, signIn}) => {
  await signIn(driver)
  await page.goto('/supervisor/transport-trip')
  await page.getByRole('button', {name: /^حافلة 1/}).click()
  await page.getByRole('button', {name: 'Reorder students'}).click()
  const rows = page.getByRole('button', {name: /^\d+ /})
  const names = () => rows.allTextContents()
  await expect(rows.nth(2)).toBeVisible()
  const before = await names()
  const moveDown = async () => {
    await page.getByRole('button', {name: /^Move, place 1 of/}).click()
    await page.getByRole('menuitem', {name: 'Move down'}).click()
  }
  await moveDown()
  const nameIn = (row: string | undefined) => row!.replace(/^\d+/, '')
  expect((await names()).map(nameIn).slice(0, 2)).toEqual([nameIn(before[1]), nameIn(before[0])])

  await page.getByRole('button', {name: 'Auto order'}).click()
  await page.getByRole('button', {name: 'Order', exact: true}).click()
  await expect(page.getByText('Students ordered automatically')).toBeVisible()
  await page.getByRole('button', {name: 'Undo'}).click()
  await expect(page.getByText('Students ordered automatically')).toBeHidden()
  await moveDown()
  expect(await names()).toEqual(before)
  await moveDown()
  await page.getByRole('button', {name: 'Save'}).click()
  await expect(page.getByRole('heading', {name: 'Students on the route'})).toBeVisible()
  await expect(page.getByRole('button', {name: `Set home location: ${nameIn(before[1])} 1`})).toBeVisible()
})

test('the panel over a map stays where a mouse has left it', async ({page, signIn}) => {
  await signIn(driver)
  await page.goto('/supervisor/transport-trip')
  await page.getByRole('button', {name: /^حافلة 1/}).click()
  await page.getByRole('button', {name: 'Reorder students'}).click()
  const handle = page.getByRole('button', {name: 'Change the height'})
  await expect(page.getByRole('region', {name: 'Map'})).toBeVisible()
  const top = async () => (await handle.boundingBox())!.y
  const drag = async (distance: number, steps: number) => {
    const {x, y, width, height} = (await handle.boundingBox())!
    await page.mouse.move(x + width / 2, y + height / 2)
    await page.mouse.down()
    await page.mouse.move(x + width / 2, y + height / 2 + distance, {steps})
    await page.mouse.up()
  }
  const before = await top()
  await drag(-100, 20)
  await expect.poll(top).toBeCloseTo(before - 100, -1)
  // A quick hand is elsewhere before the panel has moved.
  await drag(-60, 2)
  await expect.poll(top).toBeCloseTo(before - 160, -1)
  await handle.click()
  await expect.poll(top).toBeLessThan(before - 170)
})
