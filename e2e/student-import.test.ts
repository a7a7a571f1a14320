import type {Page} from '@playwright/test'
import {TestClient} from '../school-server/testClient'
import {expect, test} from './test'

const button = (page: Page, name: string | RegExp) =>
  page.getByRole('button', {name}).filter({visible: true}).first()

async function chooseFile(page: Page, name: string, text: string) {
  const chooser = page.waitForEvent('filechooser')
  await button(page, 'اختيار ملف').click()
  await (await chooser).setFiles({name, mimeType: 'text/csv', buffer: Buffer.from(text)})
}

async function mapColumn(page: Page, number: number, meaning: string) {
  await button(page, new RegExp(`العمود ${number}$`)).click()
  const sheet = page.getByRole('dialog')
  await sheet.getByRole('button', {name: meaning}).first().click()
  await expect(sheet).toBeHidden()
}

test('a new school begins with its class list; what is wrong in it is named to the end', async ({
  page,
  school,
  signIn,
}) => {
  test.slow()
  await signIn('0911000001')
  await page.goto('/')
  await button(page, 'القائمة').click()
  await button(page, 'مدرسة الربيع الجديدة').click()
  await expect(page.getByRole('heading', {name: 'مدرسة الربيع الجديدة'}).first()).toBeVisible()
  await page.goto('/supervisor/students-tab')
  await page.getByRole('button', {name: 'استيراد الطلاب من ملف'}).last().click()

  await chooseFile(page, 'old.xls', 'x')
  await expect(page.getByRole('alert')).toContainText('xlsx')
  const students = Array.from(
    {length: 120},
    (_, number) => `طالب${number} العلي,الروضة,أ,0944000${100 + number}`,
  )
  const rows = [
    'الاسم,الصف,الشعبة,هاتف الأب,هاتف الأم',
    ...students,
    ',الروضة,ب,0944000099',
    'ليلى الأحمد,الروضة,ب,12',
  ]
  await chooseFile(page, 'students.csv', rows.join('\n'))
  await button(page, 'متابعة').click()

  await mapColumn(page, 1, 'الاسم الكامل')
  await mapColumn(page, 2, 'الصف')
  await expect(page.getByText('من دون عمود للشعبة يُضاف الطلاب بلا شعبة')).toBeVisible()
  await mapColumn(page, 2, 'تجاهل')
  await mapColumn(page, 3, 'الشعبة')
  await button(page, 'حفظ ومتابعة').click()
  await expect(page.getByRole('alert').filter({hasText: 'عمود الشعبة يحتاج إلى عمود للصف'})).toBeVisible()
  await mapColumn(page, 2, 'الصف')
  await mapColumn(page, 4, 'هاتف ولي أمر')
  await button(page, /^صلة القرابة/).click()
  await page.getByRole('menuitem', {name: 'الأب'}).click()
  await mapColumn(page, 5, 'هاتف ولي أمر')
  await button(page, /^صلة القرابة.*العمود 5$/).click()
  // A student has one father; by keyboard, too, it can be heard why he cannot be chosen.
  const taken = page.getByRole('menuitem', {name: 'الأب · سبق التسجيل'})
  await expect(taken).toBeDisabled()
  await page.keyboard.press('ArrowDown')
  await expect(taken).toBeFocused()
  await page.getByRole('menuitem', {name: 'الأم'}).click()

  // The answer is lost on its way; the file is read once all the same.
  await school.control('addFault', {on: 'StudentImportCreate', times: 1, drop: 'reply'})
  await button(page, 'حفظ ومتابعة').dblclick()
  await expect(page.getByRole('heading', {name: 'students.csv'})).toBeVisible()
  await page.goBack()

  // Somebody who comes back finds the file at the same step.
  await page.getByRole('button', {name: 'استيراد الطلاب من ملف'}).last().click()
  await page.getByRole('radio', {name: 'خطأ'}).click()
  await expect(button(page, /^السطر 122.*اسم الطالب ناقص/)).toBeVisible()
  await expect(button(page, /^السطر 123.*رقم الهاتف غير صحيح.*12/)).toBeVisible()
  await button(page, 'تأكيد الاستيراد').dblclick()
  await expect(page.getByRole('dialog')).toContainText('سطران فيهما خطأ')
  await page.getByRole('dialog').getByRole('button', {name: 'متابعة رغم ذلك'}).click()
  await expect(page.getByRole('heading', {name: 'يُضاف الطلاب الآن…'})).toBeVisible()
  await button(page, 'استيراد ملف آخر').click()
  await expect(page.getByRole('dialog')).toContainText('إن اخترت الملف نفسه من جديد، تكرّر كل طالب فيه')
  await page.getByRole('dialog').getByRole('button', {name: 'إلغاء'}).click()
  await school.control('moveClock', {seconds: 1})
  await expect(page.getByRole('heading', {name: 'اكتمل الاستيراد'})).toBeVisible()
  await expect(button(page, /^السطر 123.*ليلى الأحمد/)).toBeVisible()
  await expect(page.getByRole('heading', {name: 'لم يُستوردوا'})).toBeVisible()
  await expect(page.getByRole('heading', {name: 'أسطر تعذّر استيرادها'})).toBeHidden()
  await button(page, 'تم').click()
  await expect(page.getByText('120 طالباً')).toBeVisible()
  // No rest of the file could add the students once more.
  await button(page, 'استيراد الطلاب من ملف').click()
  await expect(button(page, 'اختيار ملف')).toBeVisible()
})

test('whoever decides on a file after a colleague sees what has become of it', async ({
  page,
  school,
  signIn,
}) => {
  await signIn('0911000001')
  await page.goto('/supervisor/students-tab')
  await button(page, 'استيراد الطلاب من ملف').click()
  await expect(page.getByRole('heading', {name: 'students.xlsx'})).toBeVisible()
  const colleague = await TestClient.signIn(school, '0911000002')
  const {studentImportList} = await colleague.ask('{studentImportList {items {id}}}')
  const {id} = studentImportList.items[0]
  await colleague.ask('mutation ($id: ID!) {studentImportCancel(id: $id) {id}}', {id})
  await button(page, 'تأكيد الاستيراد').click()
  await expect(page.getByRole('heading', {name: 'حُذف الاستيراد'})).toBeVisible()
})

test('whoever imports a class list again, with one newcomer, is asked whether all others shall come twice', async ({
  page,
  school,
  signIn,
}) => {
  await signIn('0911000001')
  const office = await TestClient.signIn(school, '0911000001')
  const {studentImportList} = await office.ask('{studentImportList {items {id file_id}}}')
  const [{id, file_id}] = studentImportList.items
  await office.ask(
    'mutation ($id: ID!) {studentImportApprove(input: {id: $id, confirm_errors: true}) {id}}',
    {id},
  )
  const {studentList} = await office.ask('{studentList(input: {filter: {search: "زين"}}) {items {id}}}')
  await office.ask('mutation ($id: ID!) {studentDelete(id: $id) {id}}', {
    id: studentList.items[0].id,
  })
  await office.ask('mutation ($id: ID!) {studentImportCreate(input: {file_id: $id}) {id}}', {id: file_id})
  const students = async () => (await office.ask('{studentList(input: {}) {total}}')).studentList.total
  const before = await students()
  await page.goto('/supervisor/students-tab')
  await button(page, 'استيراد الطلاب من ملف').click()
  await button(page, 'تأكيد الاستيراد').click()
  const question = page.getByRole('dialog', {name: 'هل تريد استيراد هؤلاء الطلاب مرة ثانية؟'})
  await expect(question).toContainText('56 من 57')
  await question.getByRole('button', {name: 'إلغاء'}).click()
  await expect(question).toBeHidden()
  await expect(button(page, 'تأكيد الاستيراد')).toBeEnabled()
  expect(await students()).toBe(before)
})
