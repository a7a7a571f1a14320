import type {Locator, Page} from '@playwright/test'
import {expect, test} from './test'

const teacher = '0911000003'

const button = (within: Page | Locator, name: string | RegExp) =>
  within.getByRole('button', {name, exact: typeof name === 'string'})

test('look', async ({page, signIn}) => {
  await signIn(teacher)
  await page.goto('/supervisor/grade-entry')
  await button(page, 'اختر الشعبة').click()
  await page.waitForTimeout(1500)
  await page.screenshot({path: '/tmp/m/1.png'})
})
