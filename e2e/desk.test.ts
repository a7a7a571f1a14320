import type {Locator, Page} from '@playwright/test'
import {button} from './button'
import {findBrowser} from './findBrowser'
import {expect, test} from './test'

const owner = '0911000001'

// As in an office: a wide window, a mouse, and scroll bars that take room.
test.use({
  locale: 'en',
  hasTouch: false,
  viewport: {width: 1366, height: 650},
  launchOptions: {...findBrowser(), ignoreDefaultArgs: ['--hide-scrollbars']},
})
test.beforeEach(({signIn}) => signIn(owner))

const title = (page: Page, name: string | RegExp) => page.getByRole('heading', {level: 1, name})

/** Twice at the same place, with as much time between as many take; what lies there then may be something else. */
const doubleClick = (target: Locator) =>
  target.evaluate(async element => {
    const {x, y, width, height} = element.getBoundingClientRect()
    const [clientX, clientY] = [x + width / 2, y + height / 2]
    const click = () =>
      document
        .elementFromPoint(clientX, clientY)!
        .dispatchEvent(new MouseEvent('click', {clientX, clientY, bubbles: true, cancelable: true}))
    click()
    await new Promise(resolve => setTimeout(resolve, 160))
    click()
  })

test('a double click opens or leaves one page, and presses nothing on the next', async ({page}) => {
  await page.goto('/supervisor/students')
  await button(page, /^باسل العلي/).click()
  await button(page, 'Student details').click()
  await expect(title(page, 'Student details')).toBeVisible()
  await doubleClick(button(page, 'Back').last())
  await page.waitForTimeout(500)
  await expect(title(page, 'Student Profile')).toBeVisible()
  await doubleClick(button(page, 'Enrollments'))
  await page.waitForTimeout(500)
  await expect(title(page, 'Enrollments')).toBeVisible()
  await expect(page.getByRole('dialog')).toBeHidden()
})

test('a reload finds the pages again, and leaves nobody’s name in the browser', async ({page}) => {
  await page.goto('/supervisor/students')
  await button(page, /^باسل العلي/).click()
  await expect(title(page, 'Student Profile')).toBeVisible()
  await button(page, 'Edit').click()
  await expect(page.getByLabel('First name')).toHaveValue('باسل')
  expect(await page.evaluate(() => JSON.stringify(history.state))).not.toContain('باسل')
  await page.reload()
  await expect(title(page, 'Edit Student')).toBeVisible()
  await expect(page.getByLabel('First name')).toHaveValue('باسل')
  await button(page, 'Back').click()
  await expect(title(page, 'Student Profile')).toBeVisible()
  await expect(page.getByText('باسل العلي').first()).toBeVisible()
  await page.reload()
  await expect(page.getByText('باسل العلي').first()).toBeVisible()
  await page.goBack()
  await expect(button(page, /^باسل العلي/)).toBeVisible()
})
