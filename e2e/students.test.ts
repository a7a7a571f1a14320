import type {Page} from '@playwright/test'
import {TestClient} from '../school-server/testClient'
import {expect, test} from './test'

const [owner, teacher] = ['0911000001', '0911000003']

/** Pages that were left stay behind the one on show. */
const button = (page: Page, name: string | RegExp) =>
  page.getByRole('button', {name, exact: true}).filter({visible: true})

const find = (page: Page, text: string) => page.getByPlaceholder('ابحث عن طالب').fill(text)

async function openStudent(page: Page, number: string) {
  await page.goto('/supervisor/students-tab')
  await find(page, number)
  await button(page, new RegExp(number)).click()
  await expect(page.getByRole('heading', {name: 'ملف الطالب'})).toBeVisible()
}

test('a student is found however the name is spelt, and moves to another section', async ({
  page,
  school,
  signIn,
}) => {
  await signIn(owner)
  await page.goto('/supervisor/students')
  await find(page, 'المصرى اسيل')
  await expect(button(page, /أسيل المصري.*الصف الأول — أ/)).toHaveCount(1)

  await find(page, '')
  await button(page, 'الصف').click()
  await button(page, 'الصف الثاني').click()
  await button(page, 'الشعبة').click()
  await button(page, 'ب').click()
  await expect(page.getByRole('dialog')).toBeHidden()
  await button(page, /^نقل طلاب إلى الشعبة/).click()
  const sheet = page.getByRole('dialog')
  await sheet.getByRole('searchbox').fill('أسيل المصري')
  await sheet.getByRole('checkbox', {name: /10003/}).click()
  await sheet.getByRole('searchbox').fill('10004')
  await sheet.getByRole('checkbox', {name: /10004/}).click()
  await school.control('addFault', {on: 'StudentEnrollmentUpdate', times: 1, refuse: 'CONFLICT'})
  await sheet.getByRole('button', {name: 'نقل (2)'}).click()
  await expect(page.getByRole('dialog')).toContainText('لم يُنقل 1 من 2')
  // Both requests are sent at once: the school may have refused either.
  const isFirst = (await page.getByRole('dialog').innerText()).includes('أسيل المصري')
  const [moved, left] = isFirst ? ['10004', '10003'] : ['10003', '10004']
  await page.getByRole('dialog').getByRole('button').click()
  await find(page, '1000')
  await expect(button(page, new RegExp(`${moved}.*الصف الثاني — ب`))).toBeVisible()
  await expect(button(page, new RegExp(left))).toBeHidden()
})

test('what is under a finger stays there while a search is answered', async ({page, signIn}) => {
  await signIn(owner)
  await page.goto('/supervisor/students')
  await button(page, 'الصف').click()
  await button(page, 'الصف الثاني').click()
  await button(page, 'الشعبة').click()
  await button(page, 'ب').click()
  await expect(page.getByRole('dialog')).toBeHidden()
  await button(page, /^نقل طلاب إلى الشعبة/).click()
  const sheet = page.getByRole('dialog')
  const student = sheet.getByRole('checkbox', {name: /10003/})
  await student.hover()

  let answer = () => {}
  const isPressed = new Promise<void>(resolve => {
    answer = resolve
  })
  let hold = () => {}
  const isHeld = new Promise<void>(resolve => {
    hold = resolve
  })
  await page.route('**/graphql', async route => {
    const response = await route.fetch()
    hold()
    await isPressed
    await route.fulfill({response})
  })
  await sheet.getByRole('searchbox').fill('10004')
  await isHeld
  await student.hover()
  await page.mouse.down()
  const answered = page.waitForEvent('requestfinished')
  answer()
  await answered
  // The page does not show the change yet: it has only had the time to read it.
  await page.evaluate(() => new Promise(resolve => requestIdleCallback(resolve)))
  await page.mouse.up()
  await expect(sheet.getByRole('button', {name: 'نقل (1)'})).toBeVisible()
  await expect(student).toBeHidden()
  // The page's requests may be on their way when the school closes.
  await page.unrouteAll({behavior: 'ignoreErrors'})
})

test('a student is enrolled once for the bus, and changes section from the own page', async ({
  page,
  signIn,
}) => {
  await signIn(owner)
  await openStudent(page, '10003')
  await button(page, 'التسجيل').click()
  await button(page, 'إضافة تسجيل').click()
  const sheet = page.getByRole('dialog')
  await sheet.getByRole('radio', {name: 'نقل'}).click()
  await sheet.getByRole('button', {name: 'حفظ'}).click()
  await expect(page.getByRole('alert')).toContainText('مسجّل من قبل')
  await sheet.getByRole('button', {name: 'إلغاء'}).click()
  await button(page, 'مغادرة دون حفظ').click()
  await expect(sheet).toBeHidden()

  await button(page, /^خيارات أخرى: الصف الأول — أ/).click()
  await page.getByRole('menuitem', {name: 'تعديل'}).click()
  await sheet.getByRole('button', {name: 'الشعبة, أ'}).click()
  await page.getByRole('button', {name: /^ب/}).last().click()
  await sheet.getByRole('button', {name: 'حفظ'}).dblclick()
  await expect(sheet).toBeHidden()
  await page.goBack()
  await expect(page.getByRole('main').getByText('ب', {exact: true})).toBeVisible()
})

test('what is written about a student’s health outlives a lost connection', async ({
  page,
  context,
  signIn,
}) => {
  await signIn(owner)
  await openStudent(page, '10003')
  await button(page, 'بيانات الطالب').click()
  await button(page, 'تعديل: الملاحظات الطبية').click()
  await button(page, 'تعديل').click()
  const notes = page.getByRole('textbox', {name: 'الملاحظات الطبية'})
  await notes.fill('حساسية من الفول السوداني')
  await page.getByRole('radio', {name: 'AB+'}).click()
  await context.setOffline(true)
  await button(page, 'حفظ').click()
  await expect(page.getByRole('alert')).toBeVisible()
  await expect(notes).toHaveValue('حساسية من الفول السوداني')
  await context.setOffline(false)
  await button(page, 'حفظ').click()
  await expect(notes).toBeHidden()
  await page.goBack()
  // The page that was left is still seen for a moment.
  await expect(page.getByText('حساسية من الفول السوداني').filter({visible: true})).toHaveCount(1)
})

test('a student gets a new mother, and no second father', async ({page, school, signIn}) => {
  await signIn(owner)
  await openStudent(page, '10003')
  await button(page, /^أولياء الأمور/).click()
  const mother = page.getByRole('button', {name: /الأم/}).filter({hasText: 'الأم'})
  await button(page, /^خيارات أخرى/)
    .last()
    .click()
  await page.getByRole('menuitem', {name: 'فك الربط'}).click()
  await school.control('addFault', {on: 'ParentStudentRemove', times: 1, refuse: 'CONFLICT'})
  await button(page, 'تأكيد').click()
  await expect(page.getByRole('alert')).toBeVisible()
  await expect(mother).toBeVisible()
  await button(page, /^خيارات أخرى/)
    .last()
    .click()
  await page.getByRole('menuitem', {name: 'فك الربط'}).click()
  await button(page, 'تأكيد').click()
  await expect(mother).toBeHidden()

  await button(page, 'ربط ولي أمر').click()
  const sheet = page.getByRole('dialog')
  await expect(sheet.getByRole('radio', {name: /الأب/})).toBeDisabled()
  await sheet.getByRole('radio', {name: 'الأم'}).click()
  await sheet.getByRole('radio', {name: 'حساب جديد'}).click()
  await sheet.getByRole('textbox', {name: 'الهاتف'}).pressSequentially('٠٩١١٠٠٠٠٠٦')
  await sheet.getByRole('button', {name: 'ربط ولي أمر'}).click()
  await expect(sheet.getByRole('alert')).toContainText('مستخدم')
  await sheet.getByRole('textbox', {name: 'الهاتف'}).fill('0933445566')
  await school.control('addFault', {on: 'ParentStudentLink', times: 1, drop: 'reply'})
  await sheet.getByRole('button', {name: 'ربط ولي أمر'}).dblclick()
  await expect(page.getByText(/قد يكون التغيير حُفظ رغم ذلك/)).toBeVisible()
  // By now the list has her number, which must not keep her own record from being saved.
  await sheet.getByRole('button', {name: 'ربط ولي أمر'}).click()
  await sheet.getByRole('button', {name: /0933445566/}).click()
  await expect(sheet).toBeHidden()
  await expect(mother).toHaveCount(1)

  // She signs in with her number: it cannot be taken away.
  await button(page, /^خيارات أخرى/)
    .last()
    .click()
  await page.getByRole('menuitem', {name: 'تعديل'}).click()
  await sheet.getByRole('textbox', {name: 'الهاتف'}).fill('')
  await sheet.getByRole('button', {name: 'حفظ'}).click()
  await expect(sheet.getByRole('alert')).toContainText('أدخل رقم الهاتف')
  await TestClient.signInWithCode(school, '0933445566')
})

test('who changes a parent’s number says whose it is, and hears whom the account belongs to', async ({
  page,
  school,
  signIn,
}) => {
  const father = '0911000006'
  const client = await TestClient.signIn(school, owner)
  await client.ask('mutation ($input: SchoolUserCreateInput!) {schoolUserCreate(input: $input) {id}}', {
    input: {role: 'TEACHER', first_name: 'مازن', last_name: 'العلي', phone: father},
  })
  await signIn(owner)
  await openStudent(page, '10001')
  await button(page, /^أولياء الأمور/).click()
  await button(page, /^خيارات أخرى/)
    .first()
    .click()
  await page.getByRole('menuitem', {name: 'تعديل'}).click()
  const phone = page.getByRole('textbox', {name: 'الهاتف'})
  await phone.fill('0933445566')
  await button(page, 'حفظ').click()
  const question = page.getByRole('dialog').filter({hasText: 'هل هذا رقم مازن العلي الجديد؟'})
  await expect(question).toContainText(/يرتبط بالحساب أيضاً: .ريم العلي.، .مازن العلي. \(معلّم\)/)
  await question.getByRole('button', {name: 'إلغاء'}).click()
  await expect(phone).toHaveValue('0933445566')
  await TestClient.signIn(school, father)

  await button(page, 'حفظ').click()
  await question.getByRole('button', {name: 'الشخص نفسه'}).click()
  await expect(phone).toBeHidden()
  await TestClient.signIn(school, '0933445566')
})

test('teachers see the doors that are theirs, of their own students', async ({page, signIn}) => {
  await signIn(teacher)
  await page.goto('/supervisor/students')
  await button(page, /^..*\d{5}/)
    .first()
    .click()
  await expect(button(page, /^السلوك ?\d*$/)).toBeVisible()
  for (const name of [/^أولياء الأمور/, /^جهات الطوارئ/, /^أقساط/, 'تعديل', 'حذف']) {
    await expect(button(page, name)).toBeHidden()
  }
})
