import {expect, test} from './test'

test('the program opens', async ({page}) => {
  await page.goto('/')
  await expect(page.locator('#root')).not.toBeEmpty()
})
