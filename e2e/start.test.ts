import {expect, test} from './test'

test('the language changes in place, keeps what was typed, and is remembered', async ({page}) => {
  await page.goto('/')
  await page.getByLabel('رقم الهاتف').fill('0911')
  await page.getByRole('button', {name: 'English'}).click()
  await expect(page.getByLabel('Phone number')).toHaveValue('0911')
  await expect(page.locator('html')).toHaveAttribute('dir', 'ltr')
  await page.reload()
  await expect(page.getByLabel('Phone number')).toBeVisible()
})
