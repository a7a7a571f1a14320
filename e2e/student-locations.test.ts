import {TestClient} from '../school-server/testClient'
import {hold} from './hold'
import {expect, test} from './test'

test.use({locale: 'en'})

const requests = '/supervisor/location-review-requests'

test('a home that a parent has moved is approved, or set by hand on the map', async ({
  page,
  signIn,
  school,
}) => {
  await signIn('0911000001')
  await page.goto(requests)
  const rows = page.getByRole('button', {name: /Needs review/})
  const office = await TestClient.signIn(school, '0911000002')
  const {studentLocationList} = await office.ask(
    `{studentLocationList(input: {only_pending_review: true, filter: {bus_enrolled: true},
      order: {field: "parent_location_changed_at", direction: DESC}})
      {items {parent_home_latitude parent_home_longitude}}}`,
  )
  const [_, {parent_home_latitude, parent_home_longitude}] = studentLocationList.items
  const count = studentLocationList.items.length
  await expect(rows).toHaveCount(count)

  await rows.first().click()
  await page.getByRole('button', {name: 'Approve suggestion'}).click()
  await expect(page).toHaveURL(requests)
  await expect(rows).toHaveCount(count - 1)

  await rows.first().click()
  const saved = () =>
    page.waitForRequest(request => request.postData()?.includes('StudentHomeLocationSet') ?? false)
  await page.getByRole('button', {name: 'Adjust manually'}).click()
  const save = page.getByRole('button', {name: 'Save'})
  await expect(save).toBeEnabled()
  // The map opens at the suggestion, though another place is shown with it, and where saving fails at the chosen place.
  await school.control('addFault', {on: 'StudentHomeLocationSet', times: 2, refuse: 'FORBIDDEN'})
  for (const _ of ['as suggested', 'once more']) {
    const refused = saved()
    await save.click()
    const {home_latitude, home_longitude} = (await refused).postDataJSON().variables.input
    expect(home_latitude).toBeCloseTo(parent_home_latitude, 4)
    expect(home_longitude).toBeCloseTo(parent_home_longitude, 4)
    await page.getByRole('button', {name: 'Adjust manually'}).click()
    await expect(save).toBeEnabled()
  }
  await page.getByPlaceholder('Search for an area or street…').fill('دمر')
  await page.getByRole('button', {name: 'دمر'}).click()
  const sent = saved()
  await save.click()
  const {input} = (await sent).postDataJSON().variables
  expect(input).toMatchObject({
    review_outcome: 'ADJUSTED',
    home_latitude: expect.closeTo(33.545, 4),
    home_longitude: expect.closeTo(36.23, 4),
  })
  await expect(rows).toHaveCount(count - 2)
})

test('a student without a home gets one on the map, or the parents are asked once a day', async ({
  page,
  signIn,
}) => {
  await signIn('0911000001')
  await page.goto('/supervisor/student-distribution/missing-locations')
  const ask = page.getByRole('button', {name: /^Request location from parent/})
  const count = async () => Number.parseInt((await page.getByText(/^\d+ students$/).textContent())!, 10)
  await expect(ask.first()).toBeVisible()
  const before = await count()

  const first = await ask.first().getAttribute('aria-label')
  await ask.first().click()
  await expect(page.getByText('Location request sent')).toBeVisible()
  await expect(page.getByRole('button', {name: first!})).toBeHidden()

  await page.getByRole('button', {name: 'Notify all'}).click()
  await page.getByRole('button', {name: 'Notify all'}).last().click()
  await expect(page.getByText(`${before - 1} location requests sent`)).toBeVisible()
  await expect(ask).toHaveCount(0)

  await page
    .getByRole('button', {name: /^Set location on map/})
    .first()
    .click()
  await page.getByRole('button', {name: 'Save'}).click()
  await expect(page.getByText('Home location set')).toBeVisible()
  expect(await count()).toBe(before - 1)
})

test('a decision that a colleague has made meanwhile stays', async ({page, school, signIn}) => {
  await signIn('0911000001')
  await page.goto(requests)
  const rows = page.getByRole('button', {name: /Needs review/})
  await rows.first().click()
  await expect(page.getByRole('button', {name: 'Ignore suggestion'})).toBeVisible()

  const colleague = await TestClient.signIn(school, '0911000002')
  const {studentLocationList} = await colleague.ask(
    `{studentLocationList(input: {only_pending_review: true, filter: {bus_enrolled: true},
      order: {field: "parent_location_changed_at", direction: DESC}}) {items {user_id}}}`,
  )
  const [{user_id: student_user_id}] = studentLocationList.items
  const input = {student_user_id, home_latitude: 33.5, home_longitude: 36.3, review_outcome: 'APPROVED'}
  await colleague.ask(
    'mutation ($input: StudentHomeLocationSetInput!) {studentHomeLocationSet(input: $input) {id}}',
    {input},
  )
  let sent = 0
  page.on('request', request => {
    if (request.postData()?.includes('StudentHomeLocationSet')) sent++
  })
  await page.getByRole('button', {name: 'Ignore suggestion'}).click()
  await expect(page.getByText('This request has already been decided on.')).toBeVisible()
  expect(sent).toBe(0)
})

test('a place that a parent has corrected meanwhile is shown before it is approved', async ({
  page,
  school,
  signIn,
}) => {
  await signIn('0911000001')
  await page.goto('/supervisor/bus-people-picker')
  await page.getByRole('button', {name: /حافلة 1/}).click()
  await page
    .getByRole('button', {name: /^Location requests/})
    .first()
    .click()
  const suggested = page.getByRole('dialog').getByText(/^\D*33\.\d+/)
  const before = await suggested.last().textContent()
  const office = await TestClient.signIn(school, '0911000002')
  const {busTemplateStudentList} = await office.ask(
    `{busTemplateStudentList(template_id: "bustriptemplate-1") {
      student_user_id student_profile {location_review_pending}}}`,
  )
  const {student_user_id} = busTemplateStudentList.find(
    (one: {student_profile: {location_review_pending: boolean}}) =>
      one.student_profile.location_review_pending,
  )
  const input = {student_user_id, home_latitude: 33.52, home_longitude: 36.3, review_outcome: 'ADJUSTED'}
  await office.ask(
    'mutation ($input: StudentHomeLocationSetInput!) {studentHomeLocationSet(input: $input) {id}}',
    {input},
  )
  await school.control('suggestLocation', {student_user_id})
  await page.getByRole('button', {name: 'Approve suggestion'}).click()
  await expect(page.getByText('The parent has sent a newer request for this student.')).toBeVisible()
  await expect(suggested.last()).not.toHaveText(before!)
  await page.getByRole('button', {name: 'Approve suggestion'}).click()
  await expect(page.getByRole('dialog')).toHaveCount(0)
})

test('a home is set by hand from where the parent wants it by now', async ({page, school, signIn}) => {
  await signIn('0911000001')
  await page.goto(requests)
  await page
    .getByRole('button', {name: /Needs review/})
    .first()
    .click()
  const adjust = page.getByRole('button', {name: 'Adjust manually'})
  const save = page.getByRole('button', {name: 'Save'})
  await adjust.click()
  const office = await TestClient.signIn(school, '0911000002')
  const {studentLocationList} = await office.ask(
    `{studentLocationList(input: {only_pending_review: true, filter: {bus_enrolled: true},
      order: {field: "parent_location_changed_at", direction: DESC}}) {items {user_id}}}`,
  )
  const [{user_id: student_user_id}] = studentLocationList.items
  const input = {student_user_id, home_latitude: 33.52, home_longitude: 36.3, review_outcome: 'ADJUSTED'}
  await office.ask(
    'mutation ($input: StudentHomeLocationSetInput!) {studentHomeLocationSet(input: $input) {id}}',
    {input},
  )
  await school.control('suggestLocation', {student_user_id})
  await save.click()
  await expect(page.getByText('The parent has sent a newer request for this student.')).toBeVisible()
  await adjust.click()
  const sent = page.waitForRequest(request => request.postData()?.includes('StudentHomeLocationSet') ?? false)
  await save.click()
  const {home_latitude} = (await sent).postDataJSON().variables.input
  expect(home_latitude).toBeCloseTo(33.523, 4)
})

test('the moved home of a rider is decided on where his trip is set up', async ({page, school, signIn}) => {
  const colleague = await TestClient.signIn(school, '0911000002')
  const {busTemplateStudentList} = await colleague.ask(
    '{busTemplateStudentList(template_id: "bustriptemplate-1") {student_user_id student {first_name last_name}}}',
  )
  const {student_user_id, student} = busTemplateStudentList.at(-1)
  await school.control('suggestLocation', {student_user_id})
  await signIn('0911000001')
  await page.goto('/supervisor/bus-people-picker')
  await page.getByRole('button', {name: /حافلة 1/}).click()
  const actionOn = (action: string) =>
    page.getByRole('button', {name: `${action}: ${student.first_name} ${student.last_name}`})
  await actionOn('Location requests').click()
  await page.getByRole('button', {name: 'Approve suggestion'}).click()
  await expect(actionOn('Set home location')).toBeVisible()
  await expect(actionOn('Location requests')).toBeHidden()
})

test('a map that cannot be loaded is drawn when it is tried again', async ({page, school, signIn}) => {
  await school.control('addFault', {on: 'GET /map', times: 1, status: 503})
  await signIn('0911000001')
  await page.goto('/supervisor/student-distribution')
  await expect(page.getByText("Couldn't load the map — check your connection")).toBeVisible()
  await page.getByRole('button', {name: 'Retry'}).click()
  await expect(page.getByRole('region', {name: 'Map'})).toBeVisible()
  await expect(page.getByRole('alert')).toBeHidden()
})

test('a map that takes long is drawn as soon as it has come', async ({page, signIn}) => {
  const send = await hold(page, '', 'map/**')
  await signIn('0911000001')
  await page.clock.install()
  await page.goto('/supervisor/student-distribution')
  await expect(page.getByRole('button', {name: /^Students without location/})).toBeVisible()
  await expect(async () => {
    await page.clock.fastForward(10_000)
    await expect(page.getByText("Couldn't load the map — check your connection")).toBeVisible({timeout: 500})
  }).toPass()
  send()
  await expect(page.getByRole('alert')).toBeHidden()
  await expect(page.getByRole('region', {name: 'Map'})).toBeVisible()
})
