import {writeFileSync} from 'node:fs'
import path from 'node:path'
import type {Page} from '@playwright/test'
import type {SchoolServer} from '../school-server/SchoolServer'
import {TestClient} from '../school-server/testClient'
import {expect, test} from './composer/test'

const press = (page: Page, name: string) => page.getByRole('button', {name, exact: true}).click()

/** The announcement that this person sent last, as the school has it. */
async function newest(page: Page, school: SchoolServer) {
  const token = await page.evaluate(() => localStorage.getItem('secure.auth_token'))
  const {announcementSentList} = await new TestClient(school.url, token!).ask(`{
    announcementSentList(input: {limit: 1}) {
      total
      items {
        title body type is_sent target_scope target_grade_ids poll_allow_multiple
        poll_options {label} attachments {in_gallery file {mime_type}}
      }
    }
  }`)
  return {...announcementSentList.items[0], total: announcementSentList.total}
}

test('a teacher writes with a bold word, a link and a photo while the network comes and goes', async ({
  page,
  school,
  signIn,
  folder,
}) => {
  const photo = path.join(folder, 'trip.png')
  const pixel =
    'iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNk+M9QDwADhgGAWjR9awAAAABJRU5ErkJggg=='
  writeFileSync(photo, Buffer.from(pixel, 'base64'))
  await signIn('0911000003')
  const before = await newest(page, school)
  await page.goto('/teacher/notifications/create')
  await press(page, 'اختر الشعبة')
  await page.getByRole('button', {name: /^الصف الأول/}).click()
  await press(page, 'ج')
  await expect(page.getByText(/لأولياء أمور/)).toBeVisible()

  await page.getByRole('textbox', {name: 'العنوان', exact: true}).fill('رحلة إلى القلعة')
  await page.getByRole('textbox', {name: 'النص', exact: true}).click()
  await page.keyboard.type('نلتقي ')
  await press(page, 'عريض')
  await expect(page.getByRole('button', {name: 'عريض'})).toHaveAttribute('aria-pressed', 'true')
  await page.keyboard.type('الثامنة')
  await press(page, 'عريض')
  // As keyboards paste a text.
  await page.keyboard.insertText('.\n\nالتفاصيل: ')
  await press(page, 'رابط')
  await page.getByRole('textbox', {name: 'عنوان الرابط'}).fill('school.example/trip')
  await page.getByRole('textbox', {name: 'النص الظاهر (اختياري)'}).fill('هنا')
  await press(page, 'حفظ')

  await page.context().setOffline(true)
  const chooser = page.waitForEvent('filechooser')
  await press(page, 'إضافة صور أو ملفات')
  await page.getByRole('button', {name: /صور وفيديو/}).click()
  await (await chooser).setFiles(photo)
  await press(page, 'إرسال الإعلان')
  await expect(page.getByText('انتظر حتى يكتمل رفع المرفقات')).toBeVisible()
  await page.context().setOffline(false)
  await expect(page.getByText(/جارٍ رفع/)).toBeHidden({timeout: 20_000})

  // The answer is lost, and the announcement is there all the same: parents get it once.
  let isLost = false
  await page.route('**/graphql', async route => {
    if (isLost || !route.request().postData()?.includes('AnnouncementCreate')) return route.fallback()
    isLost = true
    await route.fetch()
    await route.abort()
  })
  await press(page, 'إرسال الإعلان')
  await expect(page.getByText('أُرسل الإعلان')).toBeVisible({timeout: 30_000})
  expect(await newest(page, school)).toMatchObject({
    title: 'رحلة إلى القلعة',
    body: '\u2063نلتقي *الثامنة*.\n\nالتفاصيل: {a:https://school.example/trip}هنا{/a}',
    is_sent: true,
    attachments: [{in_gallery: false, file: {mime_type: 'image/png'}}],
    total: before.total + 1,
  })
})

test('an announcement that never left is not taken for the one before it', async ({page, school, signIn}) => {
  await signIn('0911000001')
  const {total} = await newest(page, school)
  const title = page.getByRole('textbox', {name: 'العنوان', exact: true})
  const sendOff = async () => {
    await press(page, 'إعلان جديد')
    await page.getByRole('dialog').getByRole('button', {name: 'عام', exact: true}).click()
    await title.fill('غداً عطلة')
    await press(page, 'إرسال الإعلان')
  }
  await page.goto('/supervisor/announcements')
  await sendOff()
  await expect(page.getByText('أُرسل الإعلان')).toBeVisible()
  await expect(title).toBeHidden()

  await school.control('addFault', {on: 'AnnouncementCreate', status: 503, times: 1})
  await sendOff()
  await expect(page.getByText(/قد يكون التغيير حُفظ رغم ذلك/)).toBeVisible({timeout: 20_000})
  expect(await newest(page, school)).toMatchObject({total: total + 1})
  await press(page, 'إرسال الإعلان')
  // The sample school is as old as this test, so its own announcements are offered.
  const question = page.getByRole('dialog', {name: 'هل هو أحد هذه؟'})
  await expect(question).toContainText('زيارة المتحف')
  await expect(question).not.toContainText('غداً عطلة')
  await question.getByRole('button', {name: 'ليس منها: حفظ'}).click()
  await expect(page.getByText('أُرسل الإعلان')).toBeVisible()
  expect(await newest(page, school)).toMatchObject({title: 'غداً عطلة', total: total + 2})
})

test('an earlier try that arrives while its writer looks for it is not sent again', async ({
  page,
  school,
  signIn,
}) => {
  await signIn('0911000001')
  const client = await TestClient.signIn(school, '0911000001')
  const {total} = await newest(page, school)
  await page.goto('/supervisor/notifications/create')
  await page.getByRole('textbox', {name: 'العنوان', exact: true}).fill('غداً عطلة')
  let arrive: (() => Promise<unknown>) | undefined
  await page.route('**/graphql', async route => {
    const {operationName, query, variables} = route.request().postDataJSON()
    if (arrive || operationName !== 'AnnouncementCreate') return route.fallback()
    arrive = () => client.ask(query, variables)
    await route.abort()
  })
  await press(page, 'إرسال الإعلان')
  await expect(page.getByText(/قد يكون التغيير حُفظ رغم ذلك/)).toBeVisible({timeout: 20_000})
  await press(page, 'إرسال الإعلان')
  const none = page.getByRole('button', {name: 'ليس منها: حفظ'})
  await expect(none).toBeVisible()
  await arrive!()
  await none.click()
  await expect(page.getByText('أُرسل الإعلان')).toBeVisible()
  expect(await newest(page, school)).toMatchObject({title: 'غداً عطلة', total: total + 1})
})

test('whoever corrects an announcement that has just gone out can notify parents again', async ({
  page,
  school,
  signIn,
}) => {
  const client = await TestClient.signIn(school, '0911000001')
  const {announcementCreate} = await client.ask(
    'mutation ($input: AnnouncementCreateInput!) {announcementCreate(input: $input) {id}}',
    {
      input: {
        title: 'الدوام كالمعتاد',
        type: 'GENERAL',
        target_scope: 'ALL',
        scheduled_at: new Date(Date.now() + 3_600_000).toISOString(),
      },
    },
  )
  await signIn('0911000001')
  await page.goto('/edit-newest')
  await press(page, 'Edit newest')
  await page.getByRole('textbox', {name: 'العنوان', exact: true}).fill('لا دوام غداً')
  await school.control('moveClock', {seconds: 3_700})
  await press(page, 'حفظ التعديلات')
  await expect(page.getByRole('dialog')).toContainText('أُرسل الإعلان قبل أن تحفظ')
  await press(page, 'إشعار أولياء الأمور مرة أخرى')
  await expect(page.getByText('حُفظت التعديلات')).toBeVisible()
  const log = `announcementAuditList(input: {filter: {announcement_id: "${announcementCreate.id}"}})`
  const {announcementAuditList} = await client.ask(`{${log} {items {action}}}`)
  expect(announcementAuditList.items).toEqual([{action: 'RESEND'}, {action: 'CONTENT_EDIT'}])
})

test('a file that could not be uploaded is tried again, or the writer hears that it was left out', async ({
  page,
  school,
  signIn,
  folder,
}) => {
  await signIn('0911000001')
  await page.goto('/supervisor/notifications/create')
  await page.getByRole('textbox', {name: 'العنوان', exact: true}).fill('صور النشاط')
  const failToAttach = async (name: string) => {
    const file = path.join(folder, name)
    writeFileSync(file, '%PDF-1.4')
    await school.control('addFault', {on: 'POST /files/upload-url', status: 500})
    const chooser = page.waitForEvent('filechooser')
    await press(page, 'إضافة صور أو ملفات')
    await page.getByRole('button', {name: /^ملف/}).click()
    await (await chooser).setFiles(file)
    const retry = page.getByRole('button', {name: `${name}: لم يُرفع. أعد المحاولة.`})
    await expect(retry).toBeVisible({timeout: 30_000})
    await school.control('clearFaults')
    return retry
  }
  const retry = await failToAttach('activity.pdf')
  await retry.click()
  await expect(retry).toBeHidden()
  await expect(page.getByText(/جارٍ رفع/)).toBeHidden()
  await failToAttach('places.pdf')
  await press(page, 'إرسال الإعلان')
  await expect(page.getByText('حُفظ الإعلان من دون الملفات التي تعذّر رفعها')).toBeVisible()
  await expect(page).not.toHaveURL(/create/)
  expect(await newest(page, school)).toMatchObject({title: 'صور النشاط', attachments: [{}]})
})

test('an announcement does not go out without a file that was on its way when the program ended', async ({
  page,
  school,
  signIn,
}) => {
  const attach = async () => {
    const chooser = page.waitForEvent('filechooser')
    await press(page, 'إضافة صور أو ملفات')
    await page.getByRole('button', {name: /^ملف/}).click()
    await (await chooser).setFiles({
      name: 'garden.pdf',
      mimeType: 'application/pdf',
      buffer: Buffer.from('%PDF-1.4'),
    })
  }
  page.on('dialog', dialog => dialog.accept())
  await signIn('0911000001')
  await page.goto('/supervisor/notifications/create')
  await page.getByRole('textbox', {name: 'العنوان', exact: true}).fill('يوم الحديقة')
  await page.route('**/files/upload-url', () => {})
  await attach()
  await expect.poll(() => page.evaluate(() => JSON.stringify(localStorage))).toContain('garden.pdf')
  await page.reload()
  await press(page, 'متابعة: يوم الحديقة')
  await press(page, 'إرسال الإعلان')
  await expect(page.getByRole('alert')).toContainText('لم يُرفع أحد المرفقات')
  await page.unroute('**/files/upload-url')
  await attach()
  await expect(page.getByText('لم يُرفع. أضفه من جديد.')).toBeHidden()
  await expect(page.getByText(/جارٍ رفع/)).toHaveCount(0)
  await press(page, 'إرسال الإعلان')
  await expect(page.getByText('أُرسل الإعلان')).toBeVisible()
  expect(await newest(page, school)).toMatchObject({title: 'يوم الحديقة', attachments: [{}]})
})

test('a supervisor sends a vote to two grades, and changes it afterwards', async ({page, school, signIn}) => {
  await signIn('0911000001')
  await page.goto('/supervisor/notifications/create')
  await press(page, 'عام')
  await press(page, 'استطلاع')
  const grade = async (pill: string | RegExp, index: number) => {
    await page.getByRole('button', {name: pill}).first().click()
    await page.getByRole('dialog').getByRole('button', {name: /^الصف/}).nth(index).click()
  }
  await grade('صف أو شعبة', 0)
  await press(page, 'كل الشُّعب')
  await grade(/كل الشُّعب/, 1)
  await expect(page.getByText(/لأولياء أمور/)).toBeVisible()
  await page.getByRole('textbox', {name: 'العنوان', exact: true}).fill('إلى أين نذهب؟')
  await page.getByRole('textbox', {name: 'خيار 1'}).fill('البحر')
  await press(page, 'إرسال الإعلان')
  await expect(page.getByText('اكتب خيارين على الأقل')).toBeVisible()
  await page.getByRole('textbox', {name: 'خيار 2'}).fill('الجبل')
  await press(page, 'إرسال الإعلان')
  await expect(page.getByText('أُرسل الإعلان')).toBeVisible()
  const vote = await newest(page, school)
  expect(vote).toMatchObject({
    type: 'POLL',
    is_sent: true,
    target_scope: 'GRADE',
    poll_options: [{label: 'البحر'}, {label: 'الجبل'}],
  })
  expect(vote.target_grade_ids).toHaveLength(2)

  await page.goto('/edit-newest')
  await press(page, 'Edit newest')
  await expect(page.getByText('لا تتغيّر الخيارات بعد الإرسال')).toBeVisible()
  await page.getByRole('textbox', {name: 'العنوان', exact: true}).fill('إلى أين نذهب في نيسان؟')
  await press(page, 'حفظ التعديلات')
  await expect(page.getByText('حُفظت التعديلات')).toBeVisible()
  expect(await newest(page, school)).toEqual({...vote, title: 'إلى أين نذهب في نيسان؟'})
})

test('a kept announcement begins the next one; a kind that is switched off is not offered', async ({
  page,
  signIn,
}) => {
  await signIn('0911000001')
  await page.goto('/supervisor/post-type-settings')
  const saved = page.waitForResponse(answer => /SettingUpdate/.test(answer.request().postData() ?? ''))
  await page.getByRole('switch', {name: 'رحلة', exact: true}).click()
  await saved
  await page.goto('/supervisor/notifications/create')
  await press(page, 'عام')
  await expect(page.getByRole('button', {name: 'فعالية', exact: true})).toBeVisible()
  await expect(page.getByRole('button', {name: 'رحلة', exact: true})).toBeHidden()
  await press(page, 'فعالية')

  const [title, text] = ['العنوان', 'النص'].map(name => page.getByRole('textbox', {name, exact: true}))
  await title!.fill('معرض الرسم')
  await text!.click()
  await page.keyboard.press('Control+b')
  await page.keyboard.type('أهلاً بكم')
  await press(page, 'القوالب')
  await press(page, 'حفظ في القوالب')
  await page.getByRole('dialog').getByRole('button', {name: 'حفظ في القوالب'}).last().click()
  await expect(page.getByText('حُفظ القالب')).toBeVisible()

  // Somebody who goes on with the announcement after a reload has all of it, and nothing replaces it unasked.
  await page.reload()
  await press(page, 'متابعة: معرض الرسم')
  await expect(title!).toHaveValue('معرض الرسم')
  await title!.fill('معرض آخر')
  await press(page, 'القوالب')
  await page.getByRole('radio', {name: 'قوالب المدرسة'}).click()
  await expect(page.getByRole('dialog').getByText('من هدى الخطيب').first()).toBeVisible()
  await page.getByRole('radio', {name: 'قوالبي'}).click()
  await press(page, 'معرض الرسم')
  await press(page, 'استبدال')
  await expect(page.getByText('نُسخ القالب')).toBeVisible()
  await expect(page.getByRole('button', {name: 'فعالية', exact: true})).toBeVisible()
  await expect(title!).toHaveValue('معرض الرسم')
  await expect(text!.locator('span')).toHaveText('أهلاً بكم')

  await press(page, 'في مثل هذا اليوم')
  const headings = page.getByRole('dialog').getByRole('heading')
  await expect(headings).toHaveText(['في مثل هذا اليوم', 'قبل عام', 'قبل عامين'])
})

test('an announcement that arrived while the program was ended does not go out twice', async ({
  page,
  school,
  signIn,
}) => {
  await signIn('0911000001')
  const {total} = await newest(page, school)
  await page.goto('/supervisor/notifications/create')
  const title = page.getByRole('textbox', {name: 'العنوان', exact: true})
  await title.fill('غداً عطلة')
  let isCutOff = false
  const arrival = new Promise<void>(resolve =>
    page.route('**/graphql', async route => {
      if (isCutOff) return route.abort()
      if (!route.request().postData()?.includes('AnnouncementCreate')) return route.fallback()
      isCutOff = true
      await route.fetch()
      await route.abort()
      resolve()
    }),
  )
  await press(page, 'إرسال الإعلان')
  await arrival
  await page.unroute('**/graphql')
  await page.reload()
  await expect(page.getByText(/^قد يكون حُفظ/)).toBeVisible()
  await press(page, 'متابعة: غداً عطلة')
  await expect(title).toHaveValue('غداً عطلة')
  await press(page, 'إرسال الإعلان')
  await expect(page.getByText('أُرسل الإعلان')).toBeVisible()
  expect(await newest(page, school)).toMatchObject({title: 'غداً عطلة', total: total + 1})

  // The next announcement begins without a question about this one.
  await page.goto('/supervisor/notifications/create')
  await title.fill('بعد غد أيضاً')
  await press(page, 'إرسال الإعلان')
  await expect(page.getByText('أُرسل الإعلان')).toBeVisible()
  expect(await newest(page, school)).toMatchObject({title: 'بعد غد أيضاً', total: total + 2})
})

test('an announcement is new, whatever was begun before, and that is offered with all that was chosen', async ({
  page,
  school,
  signIn,
}) => {
  const title = page.getByRole('textbox', {name: 'العنوان', exact: true})
  const begin = async (type: string) => {
    await page.goto('/supervisor/announcements')
    await press(page, 'إعلان جديد')
    await page.getByRole('dialog').getByRole('button', {name: type, exact: true}).click()
  }
  const isKept = (text: string) =>
    expect.poll(() => page.evaluate(() => JSON.stringify(localStorage))).toContain(text)
  page.on('dialog', dialog => dialog.accept())
  await signIn('0911000001')
  await begin('عام')
  await title.fill('غداً عطلة')
  await isKept('غداً عطلة')

  await begin('تذكير')
  await expect(title).toHaveValue('')
  await title.fill('مسطرة')
  await press(page, 'إرسال الإعلان')
  await expect(page.getByText('أُرسل الإعلان')).toBeVisible()
  expect(await newest(page, school)).toMatchObject({title: 'مسطرة', type: 'REMINDER'})

  await begin('تذكير')
  await expect(
    page.getByRole('button', {name: /^متابعة/}),
    'what was sent is done, however soon its writer left',
  ).toHaveCount(1)
  await press(page, 'متابعة: غداً عطلة')
  await expect(title).toHaveValue('غداً عطلة')
  await press(page, 'إرسال الإعلان')
  await expect(page.getByText('أُرسل الإعلان')).toBeVisible()
  expect(await newest(page, school)).toMatchObject({title: 'غداً عطلة', type: 'GENERAL'})
})

test('another announcement can be written before the first has been sent', async ({page, school, signIn}) => {
  const title = page.getByRole('textbox', {name: 'العنوان', exact: true})
  const begin = async (text: string) => {
    await press(page, 'إعلان جديد')
    await page.getByRole('dialog').getByRole('button', {name: 'تذكير', exact: true}).click()
    await expect(title).toHaveValue('')
    await title.fill(text)
  }
  await signIn('0911000001')
  await page.goto('/supervisor/announcements')
  await begin('غداً عطلة')
  await press(page, 'الإعلانات')
  await begin('اجتماع')
  await press(page, 'إرسال الإعلان')
  await expect(page.getByText('أُرسل الإعلان')).toBeVisible()
  expect(await newest(page, school)).toMatchObject({title: 'اجتماع'})
  await press(page, 'رجوع')
  await expect(title).toHaveValue('غداً عطلة')
})
