import type {Page} from '@playwright/test'
import {expect, test} from './test'

test.use({locale: 'en'})

/** The offset of each page of the gallery that was asked for. */
function watchOffsets(page: Page): readonly number[] {
  const offsets: number[] = []
  page.on('request', request => {
    const {operationName, variables} = request.postDataJSON() ?? {}
    if (operationName === 'GalleryAttachments') offsets.push(variables.input.offset)
  })
  return offsets
}

test('the gallery comes page by page, and a photo opens among the others', async ({page, signIn}) => {
  const offsets = watchOffsets(page)
  await signIn('0911000001')
  await page.goto('/supervisor/galleries')
  const photos = page.getByRole('button', {name: /^Photo/})
  for (const index of [0, 1, 2, 3]) await expect(photos.nth(index).getByRole('presentation')).toBeVisible()
  expect(offsets).toEqual([0])
  await photos.nth(1).click()
  const shown = (place: number) =>
    expect(page.getByRole('heading', {name: new RegExp(`^${place} of `)})).toBeVisible()
  await shown(2)
  await page.getByRole('button', {name: 'Save to the device’s gallery'}).click()
  await page.keyboard.press('ArrowRight')
  await page.keyboard.press('ArrowRight')
  await shown(4)
  await page.mouse.move(100, 400)
  await page.mouse.down()
  await page.mouse.move(300, 20, {steps: 4})
  await page.mouse.up()
  await shown(3)
  await page.goBack()
  await page.mouse.move(200, 500)
  await expect(async () => {
    await page.mouse.wheel(0, 3000)
    expect(offsets).toEqual([0, 30, 60])
  }).toPass()
})

test('who stops a photo’s download sees no other, and whose session has ended signs in', async ({
  page,
  school,
  signIn,
}) => {
  await signIn('0911000001')
  await page.evaluate(() => localStorage.setItem('attachment_save_mode', 'ask'))
  await page.goto('/supervisor/galleries')
  const photos = page.getByRole('button', {name: /^Photo/})
  await photos.nth(0).click()
  await expect(page).toHaveURL('/media-viewer')
  await page.goBack()
  await school.control('addFault', {on: 'GET /storage', delayMs: 20_000})
  await photos.nth(1).click()
  await page.getByRole('button', {name: 'Cancel download'}).click()
  await expect(page.getByRole('button', {name: 'Cancel download'})).toBeHidden()
  await expect(page).toHaveURL('/supervisor/galleries')
  await school.control('expireSessions', {phone: '0911000001'})
  await photos.nth(2).click()
  await expect(page).toHaveURL('/login')
})

test('a gallery that could not be loaded is not an empty one', async ({page, school, signIn}) => {
  await signIn('0911000001')
  await school.control('addFault', {on: 'GalleryAttachments', status: 500})
  await page.goto('/supervisor/galleries')
  const retry = page.getByRole('button', {name: 'Retry'})
  await expect(retry).toBeVisible()
  await expect(page.getByText('No photos yet')).toBeHidden()
  await school.control('clearFaults')
  await retry.click()
  await expect(page.getByRole('button', {name: /^Photo/}).first()).toBeVisible()
})
