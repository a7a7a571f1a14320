import type {Page} from '@playwright/test'
import {demoPassword} from '../school-server/sample/demoAccounts'
import {TestClient} from '../school-server/testClient'
import {hold} from './hold'
import {expect, test} from './test'

const owner = '0911000001'
const teacher = '0911000003'

test('a tap on a notification reads it and leads to its page; the badge follows at once', async ({
  page,
  signIn,
}) => {
  await signIn(teacher)
  await page.goto('/')
  const bell = page.getByRole('button', {name: /^الإشعارات \(\d+\)/})
  const before = Number((await bell.getAttribute('aria-label'))!.match(/\d+/)![0])
  await bell.click()
  await page.getByRole('button', {name: /^غير مقروء, صور جديدة/}).click()
  await expect(page).toHaveURL('/supervisor/galleries')
  await page.goBack()
  await expect(page.getByRole('button', {name: /^صور جديدة/})).toBeVisible()
  await page.goBack()
  await expect(page.getByRole('button', {name: `الإشعارات (${before - 1})`})).toBeVisible()
})

test('the list can be narrowed to one kind, and all of it be marked as read', async ({page, signIn}) => {
  await signIn(owner)
  await page.goto('/supervisor/notifications')
  await expect(page.getByRole('status')).toHaveText(/تنبيه واحد لم تقرأه/)
  await page.getByRole('button', {name: 'الأقساط', exact: true}).click()
  await expect(page.getByRole('button', {name: /دفعة من القسط/}).first()).toBeVisible()
  await expect(page.getByRole('button', {name: /غياب/})).toHaveCount(1)
  await expect(page.getByRole('status')).toHaveCount(0)
  await page.getByRole('button', {name: 'خيارات أخرى'}).click()
  const saved = page.waitForResponse(answer => /MarkAllRead/.test(answer.request().postData() ?? ''))
  await page.getByText('اعتبار الكل مقروءاً').click()
  await expect(page.getByRole('button', {name: /^غير مقروء/})).toHaveCount(0)
  await saved
  await page.reload()
  await expect(page.getByRole('button', {name: /^عذر غياب/})).toBeVisible()
  await expect(page.getByRole('button', {name: /^غير مقروء/})).toHaveCount(0)
})

test('news comes as a banner that leads on, and stands in the open list', async ({page, school, signIn}) => {
  await signIn(teacher)
  const hearsNews = page.waitForResponse(/notifications\/stream/)
  await page.goto('/teacher/notifications')
  await expect(page.getByRole('button', {name: /صور جديدة/})).toBeVisible()
  await hearsNews
  await school.control('tellStaff', {category: 'ACCOUNT'})
  const banner = page.getByRole('alert').getByRole('button', {name: /خبر من الإدارة/})
  await expect(page.getByRole('main').getByRole('button', {name: /^غير مقروء, خبر من الإدارة/})).toBeVisible()
  await banner.click()
  await expect(page).toHaveURL('/profile')
  await expect(banner).toHaveCount(0)
})

test('what is new of a child leads to a page that says whose it is', async ({page, school, signIn}) => {
  const office = await TestClient.signIn(school, owner)
  const {studentList} = await office.ask(
    '{studentList(input: {limit: 1}) {items {user_id user {first_name last_name}}}}',
  )
  const [{user_id: target_student_user_id, user}] = studentList.items
  await signIn(owner)
  for (const category of ['ATTENDANCE', 'BEHAVIOR', 'HOME_POSITIVE']) {
    await school.control('tellStaff', {category, target_student_user_id})
    await page.goto('/supervisor/notifications')
    await page
      .getByRole('main')
      .getByRole('button', {name: /خبر من الإدارة/})
      .first()
      .click()
    await expect(page.getByRole('banner')).toContainText(`${user.first_name} ${user.last_name}`)
  }
})

test('a comment as long as a book holds nobody up', async ({page, school, signIn}) => {
  await signIn(owner)
  const hearsNews = page.waitForResponse(/notifications\/stream/)
  await page.goto('/supervisor/notifications')
  await expect(page.getByRole('button', {name: /غياب/}).first()).toBeVisible()
  await hearsNews
  const soon = {timeout: 6000}
  await school.control('commentAsParent', {body: `${'شكراً جزيلاً لكم '.repeat(12_000)}النهاية`})
  await page.getByRole('alert').getByRole('button', {name: /شكراً/}).click(soon)
  await expect(page.getByRole('main').getByText('النهاية')).toBeVisible(soon)
  await page.goBack(soon)
  await expect(page.getByRole('button', {name: /شكراً/})).toBeVisible(soon)
})

test('news that comes after the first list, but before the server can tell of it, shows all the same', async ({
  page,
  school,
  signIn,
}) => {
  await signIn(teacher)
  const tell = await hold(page, '', 'notifications/stream')
  await page.goto('/teacher/notifications')
  await expect(page.getByRole('button', {name: /صور جديدة/})).toBeVisible()
  await school.control('tellStaff', {category: 'ACCOUNT'})
  tell()
  await expect(page.getByRole('main').getByRole('button', {name: /^غير مقروء, خبر من الإدارة/})).toBeVisible()
  await expect(page.getByRole('alert').getByRole('button', {name: /خبر من الإدارة/})).toBeVisible()
})

test('an old link leads near to its goal, also when one has to sign in first', async ({page}) => {
  await page.goto('/school/galleries/17')
  await page.getByRole('button', {name: 'الدخول بكلمة المرور'}).click()
  await signInWithPassword(page, teacher)
  await expect(page).toHaveURL('/supervisor/galleries')
  await page.goBack()
  await expect(page).toHaveURL('/teacher/home')
})

test('a driver, whose home leads on to the buses, gets to what a link is about all the same', async ({
  page,
  signIn,
}) => {
  await signIn('0911000004')
  await page.goto('/school/exams/17')
  await expect(page.getByRole('heading', {name: 'الإشعارات', exact: true})).toBeVisible()
  await expect(page).toHaveURL('/supervisor/notifications')
  await page.goBack()
  await expect(page).toHaveURL('/supervisor/bus-tab')
})

test('everybody chooses what reaches their phone, and when it is to be silent', async ({page, signIn}) => {
  await signIn(teacher)
  await page.goto('/notifications/settings')
  const all = page.getByRole('switch', {name: 'كل الإشعارات'})
  await expect(all).toBeChecked()
  await page.getByRole('switch', {name: 'الحافلات'}).click()
  await expect(all).not.toBeChecked()
  await page.getByRole('switch', {name: 'تفعيل ساعات الهدوء'}).click()
  await expect(page.getByRole('button', {name: 'من 22:00'})).toBeVisible()
  await page.getByRole('button', {name: 'إلى 07:00'}).click()
  await page.getByRole('button', {name: '06', exact: true}).click()
  const saved = page.waitForResponse(answer => /"end_hour": ?6/.test(answer.request().postData() ?? ''))
  await page.getByRole('button', {name: 'تأكيد'}).click()
  await expect(page.getByRole('button', {name: 'إلى 06:00'})).toBeVisible()
  await saved
  await page.reload()
  await expect(page.getByRole('button', {name: 'إلى 06:00'})).toBeVisible()
  await expect(page.getByRole('switch', {name: 'الحافلات'})).not.toBeChecked()
})

test('a school keeps events silent, and what parents cannot see is silent by itself', async ({
  page,
  school,
  signIn,
}) => {
  const head = await TestClient.signIn(school, '0911000002')
  await head.ask(
    'mutation ($input: ParentHomeModuleUpdateInput!) {parentHomeModuleUpdate(input: $input) {key}}',
    {
      input: {key: 'MARKS', visible: false},
    },
  )
  await signIn(owner)
  await page.goto('/supervisor/notification-settings')
  const excuses = page.getByRole('switch', {name: 'عذر غياب جديد'})
  const saved = page.waitForResponse(answer => /"mutation/.test(answer.request().postData() ?? ''))
  await excuses.click()
  await page.getByRole('radio', {name: 'تطبيق أولياء الأمور'}).click()
  await expect(excuses).toHaveCount(0)
  const marks = page.getByRole('switch', {name: 'علامة جديدة'})
  await expect(marks).toBeDisabled()
  await expect(marks).not.toBeChecked()
  await expect(page.getByText('متوقف بسبب إخفاء «العلامات» عن أولياء الأمور').first()).toBeVisible()
  await saved
  await page.reload()
  await expect(excuses).not.toBeChecked()
})

test('news that is opened over a dialog does not lose it', async ({page, school, signIn}) => {
  await signIn(teacher)
  await page.goto('/notifications/settings')
  await page.getByRole('switch', {name: 'تفعيل ساعات الهدوء'}).click()
  await page.getByRole('button', {name: 'إلى 07:00'}).click()
  await page.getByRole('button', {name: '06', exact: true}).click()
  await school.control('tellStaff', {category: 'ACCOUNT'})
  await page
    .getByRole('alert')
    .getByRole('button', {name: /خبر من الإدارة/})
    .click()
  await expect(page).toHaveURL('/profile')
  await expect(page.getByRole('dialog')).toHaveCount(0)
  await page.goBack()
  await page.getByRole('dialog').getByRole('button', {name: 'تأكيد'}).click()
  await expect(page.getByRole('button', {name: 'إلى 06:00'})).toBeVisible()
})

test('who signs in next on the same device sees nothing of the one before', async ({
  page,
  school,
  signIn,
}) => {
  await signIn(owner)
  await page.goto('/supervisor/notifications')
  await expect(page.getByRole('button', {name: /غياب:/}).first()).toBeVisible()
  await page.getByRole('button', {name: 'رجوع'}).click()
  await page.getByRole('button', {name: 'القائمة', exact: true}).click()
  await school.control('tellStaff', {category: 'ACCOUNT'})
  await expect(page.getByText('خبر من الإدارة')).toBeVisible()
  await page.getByRole('button', {name: 'تسجيل الخروج'}).click()
  await expect(page).toHaveURL('/login')
  await expect(page.getByText('خبر من الإدارة')).toHaveCount(0)

  await page.getByRole('button', {name: 'الدخول بكلمة المرور'}).click()
  await signInWithPassword(page, '0911000004')
  await page.getByRole('button', {name: /^الإشعارات/}).click()
  await expect(page.getByRole('main').getByRole('button', {name: /أنت في طاقم حافلة/})).toBeVisible()
  await expect(page.getByRole('button', {name: /غياب:/})).toHaveCount(0)
})

async function signInWithPassword(page: Page, identifier: string) {
  await page.getByTestId('login-email').fill(identifier)
  await page.getByTestId('login-password').fill(demoPassword)
  await page.getByTestId('login-password').press('Enter')
}
