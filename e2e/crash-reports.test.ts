import {expect, test} from './test'

test.use({locale: 'en'})

test('a crash report names nobody and opens no file', async ({page, school, signIn}) => {
  const reports: string[] = []
  await page.route('http://127.0.0.1:9999/**', (route, request) => {
    reports.push(request.postData() ?? '')
    return route.fulfill({json: {}, headers: {'access-control-allow-origin': '*'}})
  })
  await page.addInitScript(() => {
    globalThis.SCHOOL_SETTINGS = {
      ...globalThis.SCHOOL_SETTINGS,
      crashReportsUrl: 'http://key@127.0.0.1:9999/1',
    }
  })
  await signIn('0911000001')
  await page.goto('/supervisor/galleries')
  const photo = page.getByRole('button', {name: /^Photo/}).first()
  await expect(photo.getByRole('presentation')).toBeVisible()
  await photo.click()
  await expect(page.getByRole('heading', {name: /^1 of /})).toBeVisible()
  await page.goBack()

  await school.control('addFault', {on: 'GalleryAttachments', body: '{"data": {"galleryAttachments": 5}}'})
  await page.mouse.move(200, 500)
  await expect(async () => {
    await page.mouse.wheel(0, 3000)
    expect(reports.join()).toContain('galleryAttachments should be a record')
  }).toPass()
  // The variables of the failed request.
  expect(reports.join()).toContain('"limit":30')
  // The library also reports earlier requests and taps.
  expect(reports.join()).toContain('/storage/file-')
  expect(reports.join()).not.toMatch(/Signature|Photo/)
})
