import type {Page} from '@playwright/test'
import {TestClient} from '../school-server/testClient'
import {connect} from './connect'
import {signIn as signInPage} from './signIn'
import {expect, test} from './test'

const [owner, colleague] = ['0911000001', '0911000002']

const button = (page: Page, name: string | RegExp) =>
  page.getByRole('button', {name}).filter({visible: true}).first()

test('the office corrects what a parent proposes, and the student shows it', async ({
  page,
  school,
  signIn,
}) => {
  const client = await TestClient.signIn(school, owner)
  const {studentList} = await client.ask(
    '{studentList(input: {limit: 1}) {items {user_id student_number user {first_name last_name}}}}',
  )
  const [{user_id, user, student_number}] = studentList.items
  const name = `${user.first_name} ${user.last_name}`
  await signIn(owner)
  const hearsNews = page.waitForResponse(/notifications\/stream/)
  await page.goto('/supervisor/student-update-requests')
  await expect(button(page, /بانتظار الموافقة/)).toBeVisible()
  await hearsNews
  const values = {address: 'حمص، الوعر', building: null, gender: 'MALE', nationality: 'سوريه'}
  await school.control('proposeAsParent', {student_user_id: user_id, values})
  await button(page, new RegExp(`^${name}.*4 حقول`)).click()
  await page.getByRole('textbox', {name: 'المقترح: الجنسية'}).fill('سورية')

  // The answer is lost on its way; the decision is not.
  await school.control('addFault', {on: 'StudentUpdateRequestReview', times: 1, drop: 'reply'})
  await button(page, 'قبول').dblclick()
  await expect(page.getByRole('alert').filter({hasText: 'قُبل الطلب'})).toBeVisible()
  await expect(button(page, new RegExp(`^${name}.*4 حقول`))).toHaveCount(0)

  await page.goto('/supervisor/students-tab')
  await page.getByPlaceholder('ابحث عن طالب').fill(student_number)
  await button(page, new RegExp(student_number)).click()
  await button(page, 'بيانات الطالب').click()
  await expect(page.getByText('حمص، الوعر').filter({visible: true})).toBeVisible()
  await expect(page.getByText('سورية', {exact: true}).filter({visible: true})).toBeVisible()
})

test('of two who decide on one request the second is told, and sees what the first has decided', async ({
  page,
  school,
  signIn,
  browser,
}) => {
  const other = await browser.newPage({locale: 'ar'})
  await connect(other, school)
  await signInPage(other, school, colleague)
  await signIn(owner)
  // News of the first decision would take the second one's buttons away.
  await page.route(/notifications\/stream/, () => {})
  for (const office of [page, other]) {
    await office.goto('/supervisor/student-update-requests')
    await button(office, /بانتظار الموافقة/).click()
    await expect(button(office, 'قبول')).toBeVisible()
  }
  await other.getByRole('textbox', {name: 'ملاحظة'}).fill('أحضروا إخراج القيد')
  await button(other, 'رفض').click()
  await expect(other.getByRole('heading', {name: 'طلبات تعديل البيانات'})).toBeVisible()
  await button(page, 'قبول').click()
  await expect(page.getByRole('alert')).toContainText('بتّ أحد الزملاء في هذا الطلب قبلك')
  await expect(page.getByText('أحضروا إخراج القيد')).toBeVisible()
  await expect(button(page, 'قبول')).toHaveCount(0)
  await other.close()
})

test('a newer request of the parent is told, and gets what the office had entered', async ({
  page,
  school,
  signIn,
}) => {
  const client = await TestClient.signIn(school, owner)
  const {studentList} = await client.ask('{studentList(input: {limit: 1}) {items {id user_id}}}')
  const [{id, user_id: student_user_id}] = studentList.items
  const propose = (values: object) => school.control('proposeAsParent', {student_user_id, values})
  await propose({address: 'حمص، الوعر', nationality: 'سوريه', building: '1'})
  await signIn(owner)
  await page.goto('/supervisor/student-update-requests')
  await expect(button(page, /3 حقول/)).toBeVisible()
  // A value that a colleague enters meanwhile is shown before the request replaces it.
  const enter = (address: string) =>
    client.ask('mutation ($input: StudentUpdateInput!) {studentUpdate(input: $input) {id}}', {
      input: {id, address},
    })
  await enter('حماة، الحاضر')
  await button(page, /3 حقول/).click()
  await expect(page.getByText('حماة، الحاضر')).toBeVisible()
  await enter('حماة، الأربعين')
  await button(page, 'قبول').click()
  await expect(page.getByRole('alert')).toContainText('غيّر أحد الزملاء هذه البيانات')
  await expect(page.getByText('حماة، الأربعين')).toBeVisible()
  const proposed = (field: string) => page.getByRole('textbox', {name: `المقترح: ${field}`})
  await proposed('الجنسية').fill('سورية')
  await proposed('العنوان').fill('حمص')
  await page.getByRole('textbox', {name: 'ملاحظة'}).fill('شكراً')

  await propose({address: 'دمشق، المزة', nationality: 'سوريه'})
  await expect(page.getByText('أرسل ولي الأمر طلباً أحدث')).toBeVisible()
  await button(page, 'متابعة بالطلب الأحدث').click()
  await expect(proposed('الجنسية')).toHaveValue('سورية')
  await expect(proposed('العنوان')).toHaveValue('دمشق، المزة')
  await expect(page.getByRole('textbox', {name: 'ملاحظة'})).toHaveValue('شكراً')
  await button(page, 'قبول').click()
  await expect(page.getByRole('alert').filter({hasText: 'قُبل الطلب'})).toBeVisible()
})
