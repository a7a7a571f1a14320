import type {Page} from '@playwright/test'
import {demoPassword} from '../school-server/sample/demoAccounts'
import {connect} from './connect'
import {hold} from './hold'
import {listKeptFiles} from './listKeptFiles'
import {expect, test} from './test'

const teacher = '0911000003'

async function askForCode(page: Page, phone: string) {
  await page.getByLabel('رقم الهاتف').fill(phone)
  await page.getByRole('button', {name: 'إرسال الرمز'}).click()
}

const enterCode = (page: Page, code: string) => page.getByLabel('أدخل الرمز').pressSequentially(code)

async function signInWithPassword(page: Page, identifier: string, password = demoPassword) {
  await page.getByTestId('login-email').fill(identifier)
  await page.getByTestId('login-password').fill(password)
  await page.getByTestId('login-password').press('Enter')
}

test('a number in Arabic digits, a wrong code, then the right one', async ({page}) => {
  await page.goto('/')
  await askForCode(page, '٠٩١١٠٠٠٠٠٣')
  await expect(page.getByText('أرسلنا رمزاً من 6 أرقام إلى')).toContainText(teacher)
  await enterCode(page, '000000')
  await expect(page.getByText('رمز التحقق غير صحيح')).toBeVisible()
  await expect(page.getByLabel('أدخل الرمز')).toHaveValue('')
  await enterCode(page, '123456')
  await expect(page).toHaveURL('/teacher/home')
  const failure = page.getByText('رمز التحقق غير صحيح')
  await expect(failure, 'the old failure is no news of the home').toHaveCount(0, {timeout: 1000})
  await page.reload()
  await expect(page).toHaveURL('/teacher/home')
})

test('back leads from the code to the number, which is still there, and so is the code', async ({page}) => {
  await page.goto('/login')
  await askForCode(page, teacher)
  await page.getByRole('button', {name: 'تغيير الرقم'}).click()
  await expect(page.getByLabel('رقم الهاتف')).toHaveValue(teacher)
  // It is too soon for another code; the first is still good.
  await page.getByRole('button', {name: 'إرسال الرمز'}).click()
  await enterCode(page, '123456')
  await expect(page).toHaveURL('/teacher/home')
})

test('an opened link is reached after signing in, and no page is left behind after signing out', async ({
  page,
  school,
}) => {
  await page.goto('/supervisor/excuses')
  await expect(page).toHaveURL('/login')
  await page.getByRole('button', {name: 'الدخول بكلمة المرور'}).click()
  await signInWithPassword(page, 'general@school.example')
  await expect(page).toHaveURL('/supervisor/excuses')

  await school.control('deactivate', {phone: '0911000002'})
  // The program asks who is signed in when the network is back.
  await page.evaluate(() => dispatchEvent(new Event('online')))
  await expect(page).toHaveURL('/login')
  await expect(page.getByText('تم تعطيل حسابك')).toBeVisible()
  await page.goBack()
  await expect(page).toHaveURL('/login')
})

for (const [identifier, password, message] of [
  ['0911000006', demoPassword, 'هذا حساب ولي أمر'],
  ['0911000010', demoPassword, 'غير مفعّل بعد'],
  [teacher, 'wrong', 'لا يوجد حساب بهذه البيانات'],
] as const) {
  test(`${identifier} with "${password}" is told why not`, async ({page}) => {
    await page.goto('/login-password')
    await signInWithPassword(page, identifier, password)
    await expect(page.getByRole('alert')).toContainText(message)
    await expect(page.getByTestId('login-email')).toHaveValue(identifier)
  })
}

test('another school takes the place of everything, or nothing changes', async ({page, school, signIn}) => {
  await signIn('0911000005')
  await page.goto('/')
  const shownSchool = page.getByRole('heading', {name: /مدرسة|روضة/}).first()
  await expect(shownSchool).toHaveText('مدرسة الياسمين الخاصة')
  const goToOtherSchool = async () => {
    await page.getByRole('button', {name: 'القائمة', exact: true}).click()
    await page.getByRole('button', {name: 'روضة النور'}).click()
  }

  await school.control('addFault', {on: 'AuthActiveMembershipSwitch', times: 1, status: 503})
  await goToOtherSchool()
  await expect(page.getByText('تحقّق من اتصالك بالإنترنت')).toBeVisible()
  await expect(shownSchool).toHaveText('مدرسة الياسمين الخاصة')

  await goToOtherSchool()
  await expect(page).toHaveURL('/supervisor/home')
  await expect(shownSchool).toContainText('روضة النور')
  await page.goBack()
  await expect(shownSchool).toContainText('روضة النور')
})

test('without the school’s server the session opens all the same, and says what is wrong', async ({
  page,
  school,
  signIn,
}) => {
  await signIn(teacher)
  await page.goto('/')
  await expect(page).toHaveURL('/teacher/home')
  await school.close()
  await page.reload()
  await expect(page.getByText('تحقّق من اتصالك بالإنترنت')).toBeVisible()
  await expect(page).toHaveURL('/teacher/home')
})

test('a second window goes along when somebody else signs in', async ({page, school, signIn}) => {
  await signIn(teacher)
  const other = await page.context().newPage()
  const errors = await connect(other, school)
  for (const window of [page, other]) {
    await window.goto('/')
    await expect(window).toHaveURL('/teacher/home')
  }
  await page.getByRole('button', {name: 'القائمة', exact: true}).click()
  await page.getByRole('button', {name: 'تسجيل الخروج'}).click()
  await expect(other).toHaveURL('/login')
  await page.getByRole('button', {name: 'الدخول بكلمة المرور'}).click()
  await signInWithPassword(page, '0911000002')
  await expect(other).toHaveURL('/supervisor/home')
  expect(errors).toEqual([])
})

test('a sign-in page whose line is slow goes along when somebody signs in in another window', async ({
  page,
  school,
}) => {
  const goOn = await hold(page, '', 'beginSession-*.js')
  await page.goto('/', {waitUntil: 'commit'})
  await expect(page.getByLabel('رقم الهاتف')).toBeVisible()
  const other = await page.context().newPage()
  await connect(other, school)
  await other.goto('/login-password')
  await signInWithPassword(other, teacher)
  await expect(other).toHaveURL('/teacher/home')
  goOn()
  await expect(page).toHaveURL('/teacher/home')
})

test('who signs out in one window is told in the other that its form was not saved, and leaves none of it', async ({
  page,
  school,
  signIn,
}) => {
  await signIn('0911000001')
  await page.goto('/supervisor/school-settings')
  await page.getByLabel(/اسم المدرسة/).fill('مدرسة الورد')
  const other = await page.context().newPage()
  await connect(other, school)
  await other.goto('/')
  await other.getByRole('button', {name: 'القائمة', exact: true}).click()
  await other.getByRole('button', {name: 'تسجيل الخروج'}).click()
  await expect(page.getByRole('alert')).toContainText('في نافذة أخرى')
  await expect(page).toHaveURL('/login')
  expect(await page.evaluate(() => JSON.stringify(sessionStorage))).not.toContain('مدرسة الورد')
})

test('who signs out is told what they have not sent, and leaves none of it on the device', async ({
  page,
  school,
  signIn,
}) => {
  await signIn('0911000001')
  await page.goto('/supervisor/notifications/create')
  await page.getByRole('textbox', {name: 'العنوان', exact: true}).fill('كريم مريض')
  const kept = () => page.evaluate(() => JSON.stringify(localStorage).includes('كريم مريض'))
  await expect.poll(kept).toBe(true)
  const other = await page.context().newPage()
  await connect(other, school)
  await other.goto('/')
  await other.getByRole('button', {name: 'القائمة', exact: true}).click()
  await other.getByRole('button', {name: 'تسجيل الخروج'}).click()
  const question = other.getByRole('dialog').filter({hasText: 'لم يُرسل بعد'})
  await question.getByRole('button', {name: 'تسجيل الخروج'}).click()
  await expect(page).toHaveURL('/login')
  await expect(other).toHaveURL('/login')
  await expect.poll(kept).toBe(false)
  expect(await other.evaluate(() => Object.keys(localStorage).join()), 'of nobody').not.toContain('undefined')
})

test('who signs out without a network leaves no photos in the browser either', async ({page, signIn}) => {
  await signIn('0911000001')
  await page.goto('/supervisor/galleries')
  await expect(page.getByRole('button', {name: /^صورة/}).first().getByRole('presentation')).toBeVisible()
  await page.goto('/')
  await page.getByRole('button', {name: 'القائمة', exact: true}).click()
  expect(await listKeptFiles(page)).not.toEqual([])
  await page.context().setOffline(true)
  await page.getByRole('button', {name: 'تسجيل الخروج'}).click()
  await expect(page).toHaveURL('/login')
  await expect.poll(() => listKeptFiles(page)).toEqual([])
})

test('who signs out leaves no photos in the browser, nor themselves when they close the window at once', async ({
  page,
  school,
  signIn,
}) => {
  await signIn('0911000001')
  await page.goto('/supervisor/galleries')
  await expect(page.getByRole('button', {name: /^صورة/}).first().getByRole('presentation')).toBeVisible()
  expect(await listKeptFiles(page)).not.toEqual([])
  await page.goto('/')
  await page.getByRole('button', {name: 'القائمة', exact: true}).click()
  await school.control('addFault', {on: 'AuthLogout', delayMs: 20_000})
  await page.getByRole('button', {name: 'تسجيل الخروج'}).click()
  await page.close()
  const next = await page.context().newPage()
  await connect(next, school)
  await next.goto('/')
  await expect(next).toHaveURL('/login')
  await expect.poll(() => listKeptFiles(next)).toEqual([])
  expect(await next.evaluate(() => JSON.stringify(localStorage))).not.toContain('الخطيب')
})

test('a half-typed form goes, with a word why, when another window changes the school', async ({
  page,
  school,
  signIn,
}) => {
  await signIn('0911000001')
  await page.goto('/supervisor/academic-config/grades')
  await page.getByRole('button', {name: 'إضافة صف'}).click()
  const name = page.getByRole('textbox', {name: 'الصف', exact: true})
  await name.fill('الصف التاسع')
  const other = await page.context().newPage()
  await connect(other, school)
  await other.goto('/')
  await other.getByRole('button', {name: 'القائمة', exact: true}).click()
  await other.getByRole('button', {name: 'مدرسة الربيع الجديدة'}).click()
  await expect(page.getByRole('alert')).toContainText('أنت الآن في مدرسة الربيع الجديدة')
  await expect(page).toHaveURL('/supervisor/home')
  await expect(name).toBeHidden()
})

test('a window that is opened while another one changes the school ends in the same school', async ({
  page,
  school,
  signIn,
}) => {
  await signIn('0911000001')
  await page.goto('/')
  await page.getByRole('button', {name: 'القائمة', exact: true}).click()
  const other = await page.context().newPage()
  await connect(other, school)
  // The school's server has made the change, but its answers take long.
  await page.route('**/graphql', async route => {
    if (!route.request().postData()?.includes('AuthActiveMembershipSwitch')) return route.fallback()
    const response = await route.fetch()
    const isSettled = other.waitForResponse(one => !!one.request().postData()?.includes('UserMine'))
    await other.goto('/')
    await isSettled
    await school.control('addFault', {on: 'SchoolSettings', delayMs: 2000})
    await route.fulfill({response})
  })
  await page.getByRole('button', {name: 'مدرسة الربيع الجديدة'}).click()
  await expect(page).toHaveURL('/switch-school')
  for (const window of [page, other]) {
    await expect(window).toHaveURL('/supervisor/home')
    await expect(window.getByRole('heading', {name: 'مدرسة الياسمين الخاصة'}).first()).toBeVisible()
  }
})

test('a lost phone is signed out from another device', async ({page, browser, school}) => {
  const [other] = await Promise.all([
    browser.newContext({locale: 'ar'}).then(async context => {
      const window = await context.newPage()
      await connect(window, school)
      return window
    }),
    page.goto('/login-password'),
  ])
  await other.goto('/login-password')
  await signInWithPassword(other, teacher)
  await expect(other).toHaveURL('/teacher/home')
  await signInWithPassword(page, teacher)
  await expect(page).toHaveURL('/teacher/home')

  await page.goto('/profile')
  await page.getByRole('button', {name: 'الأجهزة المتصلة بحسابك'}).click()
  await expect(page.getByText('تسجيل الدخول: ')).toHaveCount(2)
  await page.getByRole('button', {name: 'تسجيل الخروج من جميع الأجهزة'}).click()
  await page.getByRole('button', {name: 'تسجيل الخروج', exact: true}).last().click()
  await expect(page).toHaveURL('/login')
  await other.goto('/profile')
  await expect(other).toHaveURL('/login')
})

test('who deletes their account reads on the sign-in page that it is gone', async ({page}) => {
  await page.goto('/login-password')
  await signInWithPassword(page, teacher)
  await expect(page).toHaveURL('/teacher/home')
  await page.goto('/profile')
  await page.getByRole('button', {name: 'حذف الحساب'}).click()
  await page.getByRole('button', {name: 'حذف', exact: true}).click()
  await expect(page).toHaveURL('/login')
  await expect(page.getByText('تم حذف حسابك')).toBeVisible()
})
