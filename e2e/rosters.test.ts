import {expect, test} from './test'

test('a new roster is ticked off; what a bad connection refuses stays, and is saved on leaving', async ({
  page,
  school,
  signIn,
}) => {
  await signIn('0911000001')
  await page.goto('/supervisor/rosters')
  await page.getByRole('button', {name: 'إنشاء قائمة'}).click()
  const sheet = page.getByRole('dialog')
  await sheet.getByRole('textbox').fill('موافقات المسبح')
  await sheet.getByRole('radio', {name: 'الصف'}).click()
  await sheet.getByRole('button', {name: /اختر/}).click()
  await page.getByRole('dialog').last().getByRole('button', {name: 'الصف الثاني'}).click()
  await sheet.getByRole('button', {name: 'إنشاء قائمة'}).click()
  await expect(page.getByRole('heading', {name: 'موافقات المسبح'})).toBeVisible()

  const students = page.getByRole('checkbox')
  await school.control('addFault', {on: 'StudentRosterEntriesSet', status: 503, times: 1})
  await students.nth(0).click()
  await expect(page.getByRole('alert')).toBeVisible()
  await expect(page.getByText('لم يُحفظ بعد')).toBeVisible()
  await expect(students.nth(0)).toBeChecked()

  await students.nth(1).click()
  await page.getByRole('button', {name: 'رجوع'}).click()
  await expect(page.getByRole('button', {name: /موافقات المسبح.*أنجز طالبان/})).toBeVisible()
})
