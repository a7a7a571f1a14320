import type {Page} from '@playwright/test'
import {expect, test} from './test'

const owner = '0911000001'

const button = (page: Page, name: string | RegExp) => page.getByRole('button', {name, exact: true})
const inSheet = (page: Page, name: string | RegExp) =>
  page.getByRole('dialog').getByRole('button', {name}).first()

test('a child is enrolled with a class, a father whom the school knows, and a mother', async ({
  page,
  signIn,
}) => {
  await signIn(owner)
  await page.goto('/supervisor/students')
  await button(page, 'إضافة طالب').click()
  await page.getByRole('radio', {name: 'طالب'}).click()
  await page.getByLabel('الاسم', {exact: true}).fill('نور')

  await test.step('what is missing is said at its field', async () => {
    await button(page, 'حفظ').click()
    await expect(page.getByLabel('الكنية', {exact: true})).toBeFocused()
    await page.keyboard.type('العلي')
  })

  await test.step('the class brings its fee', async () => {
    await button(page, /^الصف, /).click()
    await inSheet(page, 'الصف الأول').click()
    await button(page, /^الشعبة, /).click()
    await inSheet(page, /^ب( |$|\d)/).click()
    await button(page, /^الأقساط/).click()
    await page.getByLabel('الحسم').fill('٥٠٠٠٠٠')
    await expect(page.getByText('الصافي: 1500000').first()).toBeVisible()
  })

  await test.step('gives parents to the child', async () => {
    await button(page, /^أولياء الأمور/).click()
    await button(page, 'إضافة ولي أمر').click()
    await page.getByRole('radio', {name: 'الأب', exact: true}).click()
    await page.getByRole('radio', {name: 'حساب موجود'}).click()
    await button(page, /^البحث عن ولي أمر/).click()
    await page.getByRole('dialog').getByRole('searchbox').fill('مازن العلي')
    await inSheet(page, /مازن العلي/).click()
    await button(page, 'إضافة ولي أمر آخر').click()
    const mother = page.getByRole('radio', {name: 'الأم', exact: true}).last()
    await expect(page.getByRole('radio', {name: /^الأب/}).last()).toBeDisabled()
    await mother.click()
    await page.getByLabel('اسم الأم').last().fill('هدى')
    await page.getByLabel('رقم الهاتف').fill(owner)
  })

  await test.step('a refused phone keeps all that was typed, and a double tap enrols one child', async () => {
    await button(page, 'حفظ').click()
    await expect(page.getByLabel('رقم الهاتف')).toBeFocused()
    await expect(page.getByText('رقم الهاتف مستخدم لحساب آخر').first()).toBeVisible()
    await page.getByLabel('رقم الهاتف').fill('٠٩٣٣١١٢٢٣٣')
    await button(page, 'حفظ').dblclick()
    await expect(page.getByText('أُنشئ قسط واحد')).toBeVisible()
  })

  await page.getByRole('searchbox').fill('نور العلي')
  await page.getByRole('button', {name: /نور العلي.*الصف الأول — ب/}).click()
  await expect(page.getByRole('heading', {name: 'نور العلي'}).first()).toBeVisible()
})
