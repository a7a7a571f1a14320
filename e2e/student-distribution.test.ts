import {expect, test} from './test'

// The map then jumps to where it would fly.
test.use({locale: 'en', contextOptions: {reducedMotion: 'reduce'}})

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
  // The map shows whom it has found in its middle.
  await expect(async () => {
    await map.press('Enter')
    await expect(sheet.getByText('Current trips')).toBeVisible({timeout: 500})
  }).toPass()
  await sheet.getByRole('button', {name: 'Move to another trip'}).click()
  await sheet.getByRole('button', {name: /حافلة/}).first().click()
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
})
