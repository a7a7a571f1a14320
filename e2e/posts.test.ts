import type {Page} from '@playwright/test'
import {TestClient} from '../school-server/testClient'
import {askTwoClasses} from './askTwoClasses'
import {button} from './button'
import {connect} from './connect'
import {hold} from './hold'
import {signIn as signInPage} from './signIn'
import {expect, test} from './test'

const owner = '0911000001'
const teacher = '0911000003'

const menuItem = (page: Page, name: string) => page.getByRole('menuitem', {name, exact: true})

test('a teacher’s vote waits, is refused, mended, approved and answered, and each sees it without a touch', async ({
  page,
  browser,
  school,
  signIn,
}) => {
  await signIn(teacher)
  await page.goto('/teacher/announcements')
  const office = await browser.newPage({locale: 'en', baseURL: process.env.PROGRAM_URL})
  const errors = await connect(office, school)
  await signInPage(office, school, owner)
  await office.goto('/supervisor/notifications/approvals')
  await expect(button(office, /Mathematics homework/)).toBeVisible()

  const post_id = await askTwoClasses(await TestClient.signIn(school, teacher), 'إلى أين؟')
  await button(office, /^إلى أين؟/).click()
  await expect(office.getByText(/For the parents of \d+ students/)).toBeVisible()
  await button(office, 'Reject').click()
  await office.getByRole('textbox', {name: /Reason/}).fill('متى تعودون؟')
  await office.getByRole('dialog').getByRole('button', {name: 'Reject'}).click()
  await expect(office.getByText('Your decision was saved')).toBeVisible()

  await expect(page.getByText('متى تعودون؟')).toBeVisible()
  await button(page, 'خيارات أخرى: إلى أين؟').click()
  await menuItem(page, 'تعديل').click()
  await page.getByRole('textbox', {name: 'العنوان', exact: true}).fill('إلى أين حتى الرابعة؟')
  await button(page, 'حفظ التعديلات').click()
  await expect(page.getByText('متى تعودون؟')).toBeHidden()

  await button(office, /^إلى أين حتى الرابعة؟/).click()
  await button(office, 'Earlier versions').click()
  await expect(office.getByText('Changed by رنا النجار')).toBeVisible()
  await office.keyboard.press('Escape')
  await button(office, 'Approve').click()
  await expect(button(office, /^إلى أين حتى الرابعة؟/)).toBeHidden()

  const mended = button(page, /^إلى أين حتى الرابعة؟/)
  await expect(mended).not.toContainText('بانتظار الموافقة')
  await mended.click()
  await expect(page.getByText('لم يجب أحد بعد')).toBeVisible()
  await school.control('answerAsParent', {post_id, options: [1]})
  await expect(page.getByText('إجابة واحدة')).toBeVisible()
  await school.control('commentAsParent', {post_id, body: 'الجبل أجمل!'})
  await expect(page.getByRole('main').getByText('الجبل أجمل!')).toBeVisible()
  expect(errors).toEqual([])
  await office.close()
})

test('a teacher whose role allows nothing writes to parents all the same, and is told that it waits', async ({
  page,
  school,
  signIn,
}) => {
  const head = await TestClient.signIn(school, owner)
  const user_id = await (await TestClient.signIn(school, teacher)).ownId()
  const {userRoleList} = await head.ask(
    `{userRoleList(input: {filter: {userId: "${user_id}"}}) {items {id}}}`,
  )
  const {id: role_id} = await head.change('roleCreate', {
    name: 'بلا صلاحيات',
    permissions: [],
  })
  await head.change('userRoleAssign', {user_id, role_id})
  for (const {id} of userRoleList.items) await head.ask(`mutation {userRoleRemove(id: "${id}") {id}}`)

  await signIn(teacher)
  await page.goto('/teacher/home')
  await button(page, 'إعلان جديد').click()
  await button(page, 'عام').click()
  await button(page, 'طلاب محددون').click()
  await button(page, 'اختر الطلاب').click()
  const students = page.getByRole('dialog')
  await button(students, /إضافة$/)
    .first()
    .click()
  await button(page, 'تم (طالب واحد)').click()
  await expect(page.getByText('يحتاج إلى موافقة قبل أن يصل إلى أولياء الأمور')).toBeVisible()
  await page.getByRole('textbox', {name: 'العنوان', exact: true}).fill('أحسنت اليوم')
  await page.getByRole('textbox', {name: 'النص', exact: true}).fill('شاركت في الدرس.')
  await button(page, 'إرسال الإعلان').click()
  await expect(page.getByText('أُرسل الإعلان للموافقة عليه')).toBeVisible()
})

test('nobody approves what they have not read, and a decision whose answer is lost was made', async ({
  page,
  school,
  signIn,
}) => {
  const writer = await TestClient.signIn(school, teacher)
  const id = await askTwoClasses(writer, 'إلى أين؟')
  await signIn(owner)
  await page.goto('/supervisor/notifications/approvals')
  const isRead = page.waitForResponse(
    answer => !!answer.request().postData()?.includes('query AnnouncementGet'),
  )
  await button(page, /^إلى أين؟/).click()
  await isRead
  const change = 'mutation ($id: ID!, $body: String) {announcementUpdate(id: $id, body: $body) {id}}'
  await writer.ask(change, {id, body: 'نعود بعد منتصف الليل.'})
  await button(page, 'قبول').click()
  await expect(page.getByText('نعود بعد منتصف الليل.')).toBeVisible()

  await school.control('addFault', {on: 'AnnouncementApprove', times: 1, drop: 'reply'})
  await button(page, 'قبول').click()
  await expect(page.getByText('حُفظ قرارك')).toBeVisible()
})

test('whoever may not decide on an announcement sees why', async ({page, signIn}) => {
  await signIn('0911000011')
  await page.goto('/supervisor/notifications/approvals')
  await page
    .getByRole('button', {name: /خارج صلاحياتك/})
    .first()
    .click()
  await expect(page.getByRole('heading', {name: 'مراجعة الإعلان'})).toBeVisible()
  for (const name of ['رفض', 'قبول']) await expect(button(page, name)).toBeDisabled()
  // The list knows who may decide.
  await page.reload()
  await expect(page.getByRole('heading', {name: 'مراجعة الإعلان'})).toBeHidden()
  await expect(page.getByText('خارج صلاحياتك').first()).toBeVisible()
})

test('a comment whose answer is lost is sent once, and what is written meanwhile stays', async ({
  page,
  school,
  signIn,
}) => {
  await signIn(teacher)
  await page.goto('/teacher/announcements')
  await button(page, /^ملخص درس الكسور/).click()
  const field = page.getByRole('textbox', {name: 'اكتب تعليقاً'})
  await field.fill('نعيد الشرح غداً.')
  await button(page, 'إرسال التعليق').click()
  await page.getByRole('dialog').getByRole('button').last().click()
  await expect(field).toHaveValue('')
  await expect(page.getByText('نعيد الشرح غداً.')).toHaveCount(1)
  await expect(page.getByText('نعيد الشرح غداً.')).toBeInViewport()

  let isLost = false
  await page.route('**/graphql', async route => {
    if (isLost || !route.request().postData()?.includes('AnnouncementReplyCreate')) return route.fallback()
    isLost = true
    await route.fetch()
    await route.abort()
  })
  await field.fill('ومن يريد يحضر الآن.')
  await button(page, 'إرسال التعليق').click()
  await expect(field).toHaveValue('')
  await expect(page.getByText('ومن يريد يحضر الآن.')).toHaveCount(1)

  // The last waiting comment is approved: the announcement is marked no more.
  await button(page, 'خيارات أخرى: نور الطويل').click()
  await page.getByRole('menuitem', {name: 'قبول'}).click()
  await page.goBack()
  await expect(button(page, 'النوع')).toBeVisible()
  await expect(button(page, 'إعلان فيه تعليقات جديدة')).toBeHidden()
  await button(page, /^ملخص درس الكسور/).click()

  // Somebody who goes back meanwhile need not wait, and finds the comment again.
  await field.fill('نلتقي الأحد.')
  await school.control('addFault', {on: 'AnnouncementReplyCreate', times: 1, refuse: 'CONFLICT'})
  const refuse = await hold(page, 'AnnouncementReplyCreate')
  await button(page, 'إرسال التعليق').click()
  await page.goBack()
  refuse()
  await expect(page.getByText('رُفض الطلب')).toBeVisible()
  await button(page, /^ملخص درس الكسور/).click()
  await expect(field).toHaveValue('نلتقي الأحد.')
  // Nor does the comment seem lost while it is on its way, or it would be written twice.
  const send = await hold(page, 'AnnouncementReplyCreate')
  await button(page, 'إرسال التعليق').click()
  await page.goBack()
  await button(page, /^ملخص درس الكسور/).click()
  await expect(field).toHaveValue('نلتقي الأحد.')
  send()
  await expect(field).toHaveValue('')
  await expect(page.getByText('نلتقي الأحد.')).toHaveCount(1)

  await school.control('addFault', {on: 'AnnouncementReplyCreate', times: 1, status: 503})
  await field.fill('شكراً للجميع.')
  await button(page, 'إرسال التعليق').click()
  await expect(page.getByRole('alert').or(page.getByRole('status')).last()).toBeVisible()
  await expect(field).toHaveValue('شكراً للجميع.')
  await page.reload()
  await expect(field).toHaveValue('شكراً للجميع.')

  // The program ends before it hears that the comment has arrived. Nobody is asked about that when the next is sent.
  await school.control('clearFaults')
  isLost = false
  const cutOff = page.waitForEvent('requestfailed', one => !!one.postData()?.includes('ReplyCreate'))
  await button(page, 'إرسال التعليق').click()
  await button(page, 'ليس منها: حفظ').click()
  await cutOff
  await page.reload()
  await expect(field).toHaveValue('')
  await field.fill('إلى اللقاء.')
  await button(page, 'إرسال التعليق').click()
  await expect(field).toHaveValue('')
  await expect(page.getByText(/^(شكراً للجميع|إلى اللقاء)\.$/)).toHaveCount(2)
})

test('each list stays where it was, whatever was looked at meanwhile', async ({page, signIn}) => {
  await signIn(owner)
  await page.goto('/supervisor/announcements')
  const tab = (name: string) => page.getByRole('radio', {name}).click()
  await tab('إعلانات المدرسة')
  const oldest = button(page, /^تحديث أرقام التواصل/)
  await expect(button(page, /^يوم الزراعة/).filter({visible: true})).toBeVisible()
  await page.mouse.move(200, 500)
  await expect(async () => {
    await page.mouse.wheel(0, 2000)
    await expect(oldest.filter({visible: true})).toBeInViewport({timeout: 300})
  }).toPass()
  await oldest.filter({visible: true}).click()
  await expect(page.getByText('يرجى التأكد من أرقام هواتفكم لدى الإدارة.')).toBeVisible()
  await page.goBack()
  await expect(oldest.filter({visible: true})).toBeInViewport()
  await tab('إعلاناتي')
  await expect(button(page, /^زيارة المتحف/)).toBeInViewport()
  await tab('إعلانات المدرسة')
  await expect(oldest.filter({visible: true})).toBeInViewport()
})
