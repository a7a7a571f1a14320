import type {Locator, Page} from '@playwright/test'
import {connect} from './connect'
import {signIn as signInPage} from './signIn'
import {expect, test} from './test'

const teacher = '0911000003'

test.use({locale: 'en'})

const button = (within: Page | Locator, name: string | RegExp) =>
  within.getByRole('button', {name, exact: typeof name === 'string'})

/** The teacher's second section: nobody has marked it today. */
async function openClass(page: Page) {
  await page.goto('/supervisor/attendance/batch')
  await button(page, 'Select section').click()
  const sheet = page.getByRole('dialog')
  await button(sheet, /الصف الثاني/).click()
  await button(sheet, /^أ/).click()
  await expect(rows(page).first()).toBeVisible()
}

const rows = (page: Page) => page.getByRole('main').getByRole('radiogroup')

const letter = (row: Locator, name: string) => row.getByRole('radio', {name: new RegExp(`: ${name}$`)})

test('a class is marked with a few taps, also when the network goes in the middle', async ({
  page,
  signIn,
  context,
}) => {
  await signIn(teacher)
  await openClass(page)
  await letter(rows(page).nth(1), 'Absent, unexcused').click()
  await letter(rows(page).nth(3), 'Late').click()
  await button(page, 'All others present').click()
  await context.setOffline(true)
  await button(page, 'Submit attendance').click()
  await button(page, 'Submit').click()
  await expect(page.getByRole('alert')).toBeVisible()
  await context.setOffline(false)
  await page.goBack()
  await expect(page.getByRole('dialog')).toContainText('Leave without saving?')
  await button(page, 'Cancel').click()
  await button(page, 'Submit attendance').click()
  await button(page, 'Submit').click()
  await expect(page.getByText('Attendance recorded')).toBeVisible()

  await openClass(page)
  await expect(page.getByText('Attendance already recorded for this date')).toBeVisible()
  await expect(letter(rows(page).nth(1), 'Absent, unexcused')).toBeChecked()
  await expect(letter(rows(page).nth(3), 'Late')).toBeChecked()
  await expect(letter(rows(page).nth(0), 'Present')).toBeChecked()
})

test('a report that is open elsewhere follows what a teacher marks', async ({
  page,
  signIn,
  browser,
  school,
}) => {
  const office = await browser.newPage({locale: 'en'})
  const errors = await connect(office, school)
  await signInPage(office, school, '0911000001')
  await office.goto('/supervisor/reports/attendance')
  const isUnmarked = office.getByText('الصف الثاني — أ')
  await expect(isUnmarked).toBeVisible()

  await signIn(teacher)
  await openClass(page)
  const name = await rows(page).nth(2).getAttribute('aria-label')
  await letter(rows(page).nth(2), 'Absent, unexcused').click()
  await button(page, 'All others present').click()
  await button(page, 'Submit attendance').click()
  await button(page, 'Submit').click()

  await expect(isUnmarked).toBeHidden()
  await expect(button(office, new RegExp(`^${name} .*Absent`))).toBeVisible()
  expect(errors).toEqual([])
  await office.close()
})
