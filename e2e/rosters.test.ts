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

test('ticks that are made without a network are saved once there is one, also on another day', async ({
  page,
  school,
  signIn,
  context,
}) => {
  await signIn('0911000001')
  await page.goto('/supervisor/rosters')
  const roster = page.getByRole('button', {name: /^صور البطاقات الشخصية/})
  await roster.click()
  const students = page.getByRole('checkbox')
  const waits = page.getByRole('status').getByText('لم يُحفظ بعد')
  const isSaved = page.getByRole('status').getByText('تم الحفظ')
  await students.first().waitFor()
  await context.setOffline(true)
  await students.first().click()
  await expect(waits).toBeVisible()
  await context.setOffline(false)
  await expect(isSaved).toBeVisible()

  await context.setOffline(true)
  const isTicked = await students.nth(1).isChecked()
  await students.nth(1).click()
  await page.goBack()
  await expect(roster).toContainText('لم يُحفظ بعد')
  await context.setOffline(false)
  const day = 24 * 60 * 60
  await school.control('moveClock', {seconds: day})
  await page.clock.install({time: Date.now() + day * 1000})
  await page.reload()
  await expect(roster).toContainText('لم يُحفظ بعد')
  await roster.click()
  await expect(students.nth(1)).toBeChecked({checked: !isTicked})
  await expect(isSaved).toBeVisible()
  await page.goBack()
  await expect(roster).not.toContainText('لم يُحفظ بعد')
})
