import {hold} from './hold'
import {expect, test} from './test'

test.use({locale: 'en'})

test('a student is found on the map and moved to another trip, and back off it', async ({page, signIn}) => {
  await signIn('0911000001')
  await page.goto('/supervisor/student-distribution')
  const map = page.getByRole('region', {name: 'Map'})
  await expect(map).toBeVisible()
  const found = page.waitForResponse(
    response => response.request().postData()?.includes('باسل العلي') ?? false,
  )
  await page.getByPlaceholder('Search students...').fill('باسل العلي')
  await found

  const sheet = page.getByRole('dialog')
  // The map shows the student in its middle.
  await expect(async () => {
    await map.press('Enter')
    await expect(sheet.getByText('Current trips')).toBeVisible({timeout: 500})
  }).toPass()
  await sheet.getByRole('button', {name: 'Move to another trip'}).click()
  // Of a bus that is under way, another message would follow at once.
  await sheet.getByRole('button', {name: /حافلة 4/}).click()
  await page.getByRole('button', {name: 'Move', exact: true}).click()
  await expect(page.getByText('Student moved')).toBeVisible()

  await map.press('Enter')
  await sheet.getByRole('button', {name: 'Remove from the trip'}).click()
  await page.getByRole('button', {name: 'Remove', exact: true}).click()
  await expect(page.getByText('Student removed')).toBeVisible()
  await map.press('Enter')
  await expect(sheet.getByText('Without a trip')).toBeVisible()
})

test('a trip is chosen, and whoever is tapped joins it', async ({page, signIn}) => {
  await signIn('0911000001')
  await page.goto('/supervisor/student-distribution')
  await page.getByRole('button', {name: 'Choose a trip'}).click()
  const sheet = page.getByRole('dialog')
  await sheet.getByRole('button', {name: /حافلة 2/}).click()
  await expect(page.getByText('27 students / 30')).toBeVisible()

  const map = page.getByRole('region', {name: 'Map'})
  await page.getByPlaceholder('Search students...').fill('باسل العلي')
  const move = sheet.getByRole('button', {name: 'Move to this trip'})
  await expect(async () => {
    await map.press('Enter')
    await expect(move).toBeVisible({timeout: 500})
  }).toPass()
  await move.click()
  await expect(page.getByText('28 students / 30')).toBeVisible()
})

test('a pin that is tapped opens its student, however often and slowly, and what is chosen there is done', async ({
  page,
  signIn,
}) => {
  const answer = await hold(page, 'BusTripsOverview')
  await signIn('0911000001')
  await page.goto('/supervisor/student-distribution')
  const map = page.getByRole('region', {name: 'Map'})
  const search = page.getByPlaceholder('Search students...')
  const found = page.waitForResponse(
    response => response.request().postData()?.includes('باسل العلي') ?? false,
  )
  await search.fill('باسل العلي')
  await found
  // The sheet comes once the trips are known, and the second tap does not close it.
  const sheet = page.getByRole('dialog')
  await expect(async () => {
    // The map may still be on its way to the pin.
    await map.dblclick({delay: 60})
    await expect(page.getByText('Please Wait')).toBeVisible({timeout: 1000})
  }).toPass()
  answer()
  await expect(sheet.getByText('Current trips')).toBeVisible()
  await sheet.press('Escape')
  await expect(sheet).toHaveCount(0)

  // A search that empties the map while the sheet is open does not change the sheet.
  await map.dblclick({delay: 60})
  await expect(sheet.getByText('Current trips')).toBeVisible()
  await search.fill('باسل العلي x')
  await expect(page.getByText('No students found')).toBeVisible()
  await sheet.getByRole('button', {name: 'Remove from the trip'}).click()
  const sent = page.waitForRequest(one => !!one.postData()?.includes('BusTemplateStudentRemove'))
  await page.getByRole('button', {name: 'Remove', exact: true}).click()
  await sent
  await expect(page.getByText('Student removed')).toBeVisible()
  await expect(page.getByRole('alert')).toHaveText('Student removed')
})

test('an empty map says why', async ({page, signIn}) => {
  await signIn('0911000001')
  await page.goto('/supervisor/student-distribution')
  const search = page.getByPlaceholder('Search students...')
  const notice = page.getByRole('status').filter({hasText: /student/i})
  await search.fill('Nobody')
  await expect(notice).toHaveText('No students found')
  await search.fill('سارة المصري')
  await expect(notice).toHaveText('Students without location')
  await search.fill('باسل العلي')
  await expect(notice).toBeHidden()
  await page.getByRole('button', {name: 'Choose a trip'}).click()
  await page
    .getByRole('dialog')
    .getByRole('button', {name: /حافلة 2/})
    .click()
  await expect(notice).toHaveText('The search or filter hides this trip’s students')
  await search.fill('')
  await expect(notice).toBeHidden()
})
