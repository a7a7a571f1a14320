import {TestClient} from '../school-server/testClient'
import {hold} from './hold'
import {expect, test} from './test'

test('a field is added once though the answer is lost, keeps its place, and is asked for in the form', async ({
  page,
  school,
  signIn,
}) => {
  await signIn('0911000001')
  await page.goto('/supervisor/student-custom-fields')
  await page.getByRole('button', {name: 'إضافة حقل'}).click()
  const sheet = page.getByRole('dialog')
  await sheet.getByRole('textbox').fill('موعد آخر تطعيم')
  await sheet.getByRole('radio', {name: 'تاريخ', exact: true}).click()
  await school.control('addFault', {on: 'StudentCustomFieldCreate', times: 1, drop: 'reply'})
  await sheet.getByRole('button', {name: 'حفظ'}).click()
  await expect(page.getByText(/قد يكون التغيير حُفظ/)).toBeVisible()
  await sheet.getByRole('button', {name: 'حفظ'}).click()
  await page
    .getByRole('dialog', {name: 'هل هو أحد هذه؟'})
    .getByRole('button', {name: /^موعد آخر تطعيم/})
    .click()
  await expect(sheet).toBeHidden()
  const own = page.getByRole('button', {name: 'موعد آخر تطعيم', exact: true})
  await expect(own).toHaveCount(1)

  const handles = page.getByRole('button', {name: /^تغيير الترتيب/})
  await handles.last().focus()
  // As a key does that is held down.
  for (let press = 0; press < 3; press++) await page.keyboard.press('ArrowUp')
  await expect(handles.nth(1)).toHaveAccessibleName(/موعد آخر تطعيم/)

  const answer = await hold(page, 'StudentCustomFieldUpdate')
  await page.getByRole('button', {name: 'خيارات أخرى: مكان الولادة'}).click()
  await page.getByRole('menuitem', {name: 'إيقاف'}).click()
  await expect(page.getByText('متوقف')).toBeVisible()
  /** Whether the browser would reload the page without asking. */
  const mayReload = () => page.evaluate(() => dispatchEvent(new Event('beforeunload', {cancelable: true})))
  expect(await mayReload()).toBe(false)
  answer()
  await expect.poll(mayReload).toBe(true)
  await page.reload()
  await expect(handles.nth(1)).toHaveAccessibleName(/موعد آخر تطعيم/)

  await page.goto('/supervisor/students/create')
  await page.getByRole('button', {name: /حقول إضافية/}).click()
  await expect(page.getByRole('button', {name: /موعد آخر تطعيم/}).last()).toBeVisible()
  await expect(page.getByText('مكان الولادة', {exact: true})).toBeHidden()
})

test('a student is saved although a colleague has just deleted a field that was filled in', async ({
  page,
  school,
  signIn,
}) => {
  await signIn('0911000001')
  await page.goto('/supervisor/students')
  await page.getByPlaceholder('ابحث عن طالب').fill('10003')
  await page.getByRole('button', {name: /10003/}).click()
  await page.getByRole('button', {name: 'تعديل', exact: true}).click()
  await page.getByRole('textbox', {name: 'الاسم', exact: true}).fill('أسيلة')
  await page.getByRole('button', {name: /حقول إضافية/}).click()
  const birthplace = page.getByRole('textbox', {name: 'مكان الولادة'})
  await birthplace.fill('حماة')
  const colleague = await TestClient.signIn(school, '0911000002')
  const {studentCustomFieldList} = await colleague.ask('{studentCustomFieldList {id name}}')
  const {id} = studentCustomFieldList.find(({name}: {name: string}) => name === 'مكان الولادة')
  await colleague.ask('mutation ($id: ID!) {studentCustomFieldDelete(id: $id)}', {id})

  const save = page.getByRole('button', {name: 'حفظ', exact: true})
  await save.click()
  await expect(page.getByText(/العنصر غير موجود/)).toBeVisible()
  await expect(birthplace).toBeHidden()
  await save.click()
  await expect(page.getByRole('heading', {name: 'ملف الطالب'})).toBeVisible()
  await expect(
    page
      .getByText(/^أسيلة/)
      .filter({visible: true})
      .first(),
  ).toBeVisible()
})
